using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Where the player paints his flag: a large cloth that hangs still. Whatever lands there, turns, grows or goes is saved at once; closing the window costs at most
/// the sticker in the hand.
/// </summary>
public sealed partial class StickerEditorWindow : UIScript, IScrollable, IPressable, IDraggable
{
    private const float NewRadius = 0.3f, MinRadius = 0.08f, MaxRadius = 0.6f;

    /// <summary>Of the cloth, on the stage of the wardrobe.</summary>
    private const float Left = 128, Top = 172;

    /// <summary>More of them than these are not drawn live while their picture is painted.</summary>
    private const int MaxLiveStickers = 8;

    private const float SlideSeconds = 0.35f, SlideWay = 1000;

    private readonly Parts parts;
    private readonly FlagPainter painter = new();
    private readonly List<StickerPointer> pointers = [];
    private List<StickerPositionData> cleared = [];
    private List<StickerPositionData>? seen;
    private SKImage? tried;
    private bool isLoaded;

    private StickerEditorWindow(Parts parts)
    {
        this.parts = parts;
        parts.Clear.Clicked += ClearAll;
        parts.Restore.Clicked += Restore;
        parts.Clear.IgnoresStrays = parts.Restore.IgnoresStrays = true;         // both lie in the same place
        parts.Frame.Changed += changed => Change(changed);
        parts.Frame.Released += Save;
        parts.Back.Clicked = () => ReleaseKeys(Selected!);
    }

    /// <summary>Tells its number.</summary>
    public event Action<int>? StickerSelected;

    /// <summary>In painting order: the last one lies on top.</summary>
    public IReadOnlyList<StickerPointer> Pointers => pointers;

    /// <summary>The one that the player has touched last has a frame; it lies on top of all others.</summary>
    public StickerPointer? Selected
    {
        get;
        private set
        {
            field = value;
            if (value is not null) StickerSelected?.Invoke(value.Placement.Type);
        }
    }

    /// <summary>The youngest one that came from the shelf.</summary>
    public StickerPointer? LastAdded { get; private set; }

    /// <summary>For the tutorial, which points there: the cloth, what stretches the chosen sticker, and where that can be pulled to.</summary>
    public RectTransform Cloth => parts.Cloth;

    /// <inheritdoc cref="Cloth"/>
    public RectTransform Handle => parts.Frame.Object.Rect;

    /// <inheritdoc cref="Cloth"/>
    public RectTransform FarCorner => parts.Frame.PullTarget;

    /// <summary>What can be seen on the cloth, also in the player's hand.</summary>
    private IEnumerable<StickerPositionData> Hanging => pointers.Select(static pointer => pointer.Placement).Where(static sticker => IsOnCloth(sticker.Position));

    private bool IsEmpty => !Hanging.Any();

    /// <summary>Keys have put their own frame round the chosen one.</summary>
    private bool IsMarked => EventSystem.Current.ShowsFocus && Selected is { IsSelected: true };

    public static StickerEditorWindow Build(PageMaker make, RectTransform page)
    {
        var stage = new SceneObject("Flag editor", page);
        stage.Add<WardrobeStage>();
        stage.Add<HitArea>();
        var slide = new SceneObject("Slide", stage.Rect).Rect.Stretch();
        var cloth = new SceneObject("Cloth", slide).Rect.Place(Left, Top, FlagCloth.Width, FlagCloth.Height);
        make.Paper.Paint(cloth, "Canvas", static (p, _) => FlagCloth.Draw(p, Team.You), "flag cloth", overhang: 40).Rect.Stretch();
        var emblem = make.Paper.Paint(cloth, "Emblem", static (p, s) => Flag.DrawEmblem(p, s.Y), "flag emblem");
        emblem.Rect.Stretch();
        var layer = new SceneObject("Layer", cloth).Add(new StickerLayer());
        layer.Rect.Stretch();
        var stickers = new SceneObject("Stickers", cloth).Rect.Stretch();
        var pole = make.Paper.Paint(cloth, "Pole", static (p, _) =>
        {
            p.Canvas.Translate(-FlagCloth.Width, 80);
            FlagCloth.DrawPole(p);
        }, "flag pole", overhang: 0);
        pole.Rect.Place(FlagCloth.Width, -80, 40, 1200);

        var text = make.Sentence(slide, "lbl_flag_text");
        text.Color = make.World.Tone(1);
        text.Rect.Place(Left, 882, 560, 110);
        var clear = AddButton(Icon.Basket);
        var restore = AddButton(Icon.Again);
        var frame = StickerFrame.Build(make, cloth);
        var tooltip = stage.Add(new UITooltipSpot { Content = TooltipContents.Key("noempty_slots_tooltip") });
        var back = stage.Add(new UIOnHardBack { Enabled = false });
        stage.SetActive(false);
        return stage.Add(new StickerEditorWindow(new(slide, cloth, emblem.Object, layer, stickers, frame, clear, restore, tooltip, back)));

        Button AddButton(Icon icon)
        {
            var button = make.Button(slide, icon: icon);
            button.Rect.Place(Left + FlagCloth.Width - 34 - Style.Touch, 886, Style.Touch, Style.Touch);
            return button;
        }
    }

    /// <summary>Builds what the player has in his hand: it lies over all else on the page.</summary>
    public void BuildHand(RectTransform page)
    {
        var stage = new SceneObject("Hand", page);
        stage.Add<WardrobeStage>();
        parts.Hand = StickerHand.Build(new SceneObject("Over the cloth", stage.Rect).Rect.Place(Left, Top, FlagCloth.Width, FlagCloth.Height));
    }

    /// <summary>Whether the middle of a sticker is on the cloth.</summary>
    public static bool IsOnCloth(Vector2 at) => at is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };

    /// <summary>Where a point of the cloth is on the screen.</summary>
    public Vector2 ToPixels(Vector2 at)
    {
        var cloth = parts.Cloth.Rect;
        return Canvas.ToPixels(parts.Cloth.ToWorld(new(cloth.Left + at.X * cloth.Width, cloth.Top - at.Y * cloth.Height, 0)));
    }

    /// <summary>From a rectangle's own space to its upper left corner, y down.</summary>
    internal static Vector2 ToCloth(Vector2 local, RectTransform cloth) => new(local.X - cloth.Rect.Left, cloth.Rect.Top - local.Y);

    /// <summary>Begins to paint what the player will see when he comes here.</summary>
    public void Prepare()
    {
        if (isLoaded) return;
        isLoaded = true;
        foreach (var sticker in ProfileManager.Profile.StickerPositions.Where(static sticker => IsOnCloth(sticker.Position)))
            pointers.Add(StickerPointer.Build(this, parts.Stickers, sticker with { Radius = Math.Clamp(sticker.Radius, MinRadius, MaxRadius) }, isTryOn: false));
        foreach (var pointer in pointers) pointer.IsPlaced = true;
        RefreshLayer();
    }

    /// <summary>The player comes to the flag, or leaves it.</summary>
    public void SetOpen(bool open)
    {
        if (open == Object.ActiveSelf) return;
        if (open)
        {
            Prepare();
            Object.SetActive(true);
            parts.Slide.AnchoredPosition = new(-SlideWay, 0);
            parts.Slide.MoveTo(default, SlideSeconds);
        }
        else
        {
            if (carried is not null) Drop();
            ValidateOwned();
            if (FlagstuffMenuController.Exists) FlagstuffMenuController.I.FlyAway(TakePicture(), new(Left, Top));
            Object.SetActive(false);
        }
    }

    /// <summary>Puts a new sticker into the player's hand.</summary>
    /// <param name="isTryOn">He doesn't have it: it goes as soon as he does something else.</param>
    /// <param name="pointer">What he holds it with; keys if null.</param>
    /// <returns>False if the flag is full.</returns>
    public bool AddSticker(StickerType sticker, bool isTryOn, PointerEvent? pointer = null)
    {
        if (carried is not null) return false;
        ValidateOwned();
        if (pointers.Count >= FlagPicture.MaxStickers)
        {
            SoundManager.PlaySound("ArrowPlacingFailed");
            UITooltipManager.I.ShowTooltip(parts.Tooltip.Id, parts.Clear.Rect);
            return false;
        }
        var added = LastAdded = StickerPointer.Build(this, parts.Stickers, new((int)sticker, 0.5f, 0.5f, 0, default, default, NewRadius), isTryOn);
        pointers.Add(added);
        (Selected, cleared, grab) = (added, [], default);
        Take(added, pointer);
        if (pointer is null) HoldByKeys(added);
        return true;
    }

    /// <summary>Stickers that the player only tries go; what he has got meanwhile stays.</summary>
    public void ValidateOwned()
    {
        foreach (var tried in pointers.Where(static pointer => pointer.IsTryOn).ToArray())
        {
            if (ProfileManager.Profile.CustomizationProfile.IsOwned(CustomizeItemType.Sticker, tried.Placement.Type))
            {
                tried.IsTryOn = false;
                Save();
            }
            else Remove(tried);
        }
    }

    /// <summary>Nothing that was touched is marked any more.</summary>
    public void OnPointerDown(PointerEvent pointer) => Selected = null;

    protected override void OnEnabled()
    {
        Stage.Input.MultiTouch = true;
        Selected = null;
        cleared = [];
    }

    protected override void OnDisabled()
    {
        Stage.Input.MultiTouch = false;
        (pendingFront, span, seen) = (null, default, null);
    }

    protected override void OnFrame()
    {
        if (pendingFront is not null && Time.Now > touchTime + SecondFingerTime) BringToFront(pendingFront);
        FollowFingers();
        if (Selected is not null && carried is null && (Stage.Input.WentDown(KeyCode.Delete) || Stage.Input.WentDown(KeyCode.Backspace))) ThrowAway(Selected);
    }

    protected override void OnLateFrame()
    {
        RefreshLayer();
        int live = pointers.Count(pointer => !parts.Layer.Holds(pointer.Placement));
        foreach (var pointer in pointers) pointer.Show(pointer != carried && !parts.Layer.Holds(pointer.Placement) && (live <= MaxLiveStickers || parts.Layer.IsReady));
        parts.Frame.Show(carried is null ? Selected?.Placement : null, hasOutline: !IsMarked);
        parts.Clear.Object.SetActive(cleared.Count == 0);
        parts.Restore.Object.SetActive(cleared.Count > 0);
        parts.Clear.Interactable = pointers.Count > 0;
        parts.Emblem.SetActive(IsEmpty);
        ShowInWind();
    }

    protected override void OnDestroyed() => tried?.Dispose();

    /// <summary>All lie still but the topmost one.</summary>
    private void RefreshLayer()
    {
        parts.Layer.Keep(pointers.SkipLast(1).Select(static pointer => pointer.Placement));
        parts.Layer.Refresh();
    }

    /// <summary>The archer's own flag shows each change while it is made.</summary>
    private void ShowInWind()
    {
        var layout = Hanging.ToList();
        if (seen?.SequenceEqual(layout) == true || painter.TryPaint(layout) is not { } painted) return;
        ArcherMenuModel.I.ShowFlag(IsEmpty ? null : painted);
        tried?.Dispose();
        (tried, seen) = (painted, layout);
    }

    private void Remove(StickerPointer pointer)
    {
        pointers.Remove(pointer);
        if (Selected == pointer)
        {
            Selected = null;
            Hold(KeyHold.None);
        }
        if (LastAdded == pointer) LastAdded = null;
        pointer.Object.Destroy();
    }

    /// <summary>Until something else is touched, the same button brings them back.</summary>
    private void ClearAll()
    {
        ValidateOwned();
        cleared = [.. pointers.Select(static pointer => pointer.Placement)];
        foreach (var pointer in pointers.ToArray()) Remove(pointer);
        SoundManager.PlaySound("StickerDelete");
        Save();
    }

    private void Restore()
    {
        foreach (var sticker in cleared) pointers.Add(StickerPointer.Build(this, parts.Stickers, sticker, isTryOn: false));
        foreach (var pointer in pointers) pointer.IsPlaced = true;
        cleared = [];
        Save();
    }

    private void Save() => ProfileManager.SetFlag(pointers.Where(static pointer => !pointer.IsTryOn).Select(static pointer => pointer.Placement));

    /// <summary>Of a point of the screen, in parts of the cloth.</summary>
    private Vector2 Find(Vector2 pixels) => ToCloth(Canvas.ToLocal(parts.Cloth, pixels), parts.Cloth) / new Vector2(FlagCloth.Width, FlagCloth.Height);

    /// <summary>The cloth as it hangs there.</summary>
    private SKImage TakePicture()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)FlagCloth.Width, (int)FlagCloth.Height));
        using (var paper = new Paper(surface.Canvas, PaperWorld.Camp))
        {
            FlagCloth.Draw(paper, Team.You);
            if (IsEmpty) Flag.DrawEmblem(paper, FlagCloth.Height);
        }
        surface.Canvas.DrawImage(ProfileManager.Profile.FlagRawTexture, new SKRect(0, 0, FlagCloth.Width, FlagCloth.Height), new SKSamplingOptions(SKFilterMode.Linear));
        return surface.Snapshot();
    }

    private sealed record Parts(RectTransform Slide, RectTransform Cloth, SceneObject Emblem, StickerLayer Layer, RectTransform Stickers, StickerFrame Frame, Button Clear, Button Restore, UITooltipSpot Tooltip,
        UIOnHardBack Back)
    {
        public StickerHand Hand { get; set; } = null!;
    }
}
