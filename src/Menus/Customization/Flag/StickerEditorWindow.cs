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
/// Flag editor, where the player arranges stickers on a large flag. Every change is saved immediately, so quitting the game during a drag
/// loses only that drag.
/// </summary>
public sealed partial class StickerEditorWindow : UIScript, IScrollable, IPressable, IDraggable
{
    /// <summary>Initial radius of a new sticker, as a fraction of the flag's height.</summary>
    private const float NewRadius = 0.3f;

    /// <summary>Minimum and maximum radius of a sticker, as a fraction of the flag's height.</summary>
    private const float MinRadius = 0.08f, MaxRadius = 0.6f;

    /// <summary>Distance of the flag from the left and top edges of the <see cref="WardrobeStage"/>, in the stage's local units.</summary>
    private const float ClothLeft = 128, ClothTop = 172;

    /// <summary>
    /// Maximum number of stickers to draw individually while the <see cref="StickerLayer"/> renders its combined image. If there are more,
    /// they stay hidden until the image is ready.
    /// </summary>
    private const int MaxLiveStickers = 8;

    private const float SlideSeconds = 0.35f, SlideDistance = 1000;

    private readonly Parts parts;
    private readonly FlagPainter painter = new();
    private readonly List<StickerPointer> stickers = [];

    /// <summary>Stickers removed by the clear button, which the restore button brings back.</summary>
    private List<StickerPositionData> clearedStickers = [];

    /// <summary>Stickers currently shown on the flag beside the archer, or null if that flag has to be updated.</summary>
    private List<StickerPositionData>? shownLayout;

    /// <summary>Image that this editor has put on the flag beside the archer, or null.</summary>
    private SKImage? shownPicture;

    /// <summary>The profile that the stickers belong to, or null until they have been loaded.</summary>
    private ProfileData? profile;

    private StickerEditorWindow(Parts parts)
    {
        this.parts = parts;
        parts.Clear.Clicked += ClearAll;
        parts.Restore.Clicked += Restore;
        parts.Clear.IgnoresStrayClicks = parts.Restore.IgnoresStrayClicks = true; // each click swaps the two buttons
        parts.Frame.Changed += changed => ChangeSelected(changed);
        parts.Frame.Released += Save;
        parts.Back.Clicked = () => ReleaseKeys(Selected!);
    }

    /// <summary>Raised when a sticker is selected. The argument is its <see cref="StickerType"/> as an integer.</summary>
    public event Action<int>? StickerSelected;

    /// <summary>All stickers in the editor, from bottom to top.</summary>
    public IReadOnlyList<StickerPointer> Stickers => stickers;

    /// <summary>The sticker selected for editing, or null. It has a frame and is on top of all others.</summary>
    public StickerPointer? Selected
    {
        get;
        private set
        {
            field = value;
            if (value is not null) StickerSelected?.Invoke(value.Placement.Type);
        }
    }

    /// <summary>The most recently added sticker, or null if it has been removed.</summary>
    public StickerPointer? LastAdded { get; private set; }

    /// <summary>Rectangle of the flag in the editor. The tutorial points to it.</summary>
    public RectTransform Cloth => parts.Cloth;

    /// <summary>The handle that rotates and scales the selected sticker. The tutorial points to it.</summary>
    public RectTransform Handle => parts.Frame.Object.Rect;

    /// <summary>Position to which the tutorial tells the player to drag the <see cref="Handle"/>.</summary>
    public RectTransform HandlePullTarget => parts.Frame.PullTarget;

    /// <summary>All stickers whose centre is on the flag, including one that the player is still moving.</summary>
    private IEnumerable<StickerPositionData> StickersOnCloth =>
        stickers.Select(static sticker => sticker.Placement).Where(static sticker => IsOnCloth(sticker.Position));

    private bool IsEmpty => !StickersOnCloth.Any();

    /// <summary>Whether the selected sticker is surrounded by the keyboard focus mark, which replaces the sticker's own outline.</summary>
    private bool HasFocusMark => EventSystem.Current.ShowsFocus && Selected is { IsSelected: true };

    public static StickerEditorWindow Build(PageMaker make, RectTransform page)
    {
        var stage = new SceneObject("Flag editor", page);
        stage.Add<WardrobeStage>();
        stage.Add<HitArea>();
        var slide = new SceneObject("Slide", stage.Rect).Rect.Stretch();
        var cloth = new SceneObject("Cloth", slide).Rect.Place(ClothLeft, ClothTop, FlagCloth.Width, FlagCloth.Height);

        make.Paper.Paint(cloth, "Canvas", static (p, _) => FlagCloth.Draw(p, Team.You), "flag cloth", overhang: 40).Rect.Stretch();
        var emblem = make.Paper.Paint(cloth, "Emblem", static (p, s) => Flag.DrawEmblem(p, s.Y), "flag emblem");
        emblem.Rect.Stretch();
        var layer = new SceneObject("Layer", cloth).Add(new StickerLayer());
        layer.Rect.Stretch();
        var stickerParent = new SceneObject("Stickers", cloth).Rect.Stretch();
        var pole = make.Paper.Paint(cloth, "Pole", static (p, _) =>
        {
            p.Canvas.Translate(-FlagCloth.Width, 80);
            FlagCloth.DrawPole(p);
        }, "flag pole", overhang: 0);
        pole.Rect.Place(FlagCloth.Width, -80, 40, 1200);

        var text = make.MultilineText(slide, "lbl_flag_text");
        text.Color = make.World.Tone(1);
        text.Rect.Place(ClothLeft, 882, 560, 110);

        var clear = AddButton(Icon.Basket);
        var restore = AddButton(Icon.Again);
        var frame = StickerFrame.Build(make, cloth);

        var tooltip = stage.Add(new UITooltipSpot { Content = TooltipContents.Key("noempty_slots_tooltip") });
        var back = stage.Add(new UIOnHardBack { Enabled = false });
        stage.SetActive(false);
        return stage.Add(new StickerEditorWindow(new(
            Slide: slide,
            Cloth: cloth,
            Emblem: emblem.Object,
            Layer: layer,
            Stickers: stickerParent,
            Frame: frame,
            Clear: clear,
            Restore: restore,
            Tooltip: tooltip,
            Back: back)));

        Button AddButton(Icon icon)
        {
            var button = make.Button(slide, icon: icon);
            button.Rect.Place(ClothLeft + FlagCloth.Width - 34 - Style.MinTouchSize, 886, Style.MinTouchSize, Style.MinTouchSize);
            return button;
        }
    }

    /// <summary>
    /// Creates the object that draws a sticker while the player moves it. Call this after building the rest of the page, so that the
    /// sticker appears on top.
    /// </summary>
    public void BuildHand(RectTransform page)
    {
        var stage = new SceneObject("Hand", page);
        stage.Add<WardrobeStage>();
        parts.Hand = StickerHand.Build(new SceneObject("Over the cloth", stage.Rect).Rect.Place(ClothLeft, ClothTop, FlagCloth.Width, FlagCloth.Height));
    }

    /// <summary>Whether a position is on the flag.</summary>
    /// <param name="position">Position relative to the flag: (0, 0) is its top left corner and (1, 1) its bottom right corner.</param>
    public static bool IsOnCloth(Vector2 position) => position is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };

    /// <summary>Converts a position on the flag to screen pixels.</summary>
    /// <param name="position">Position relative to the flag: (0, 0) is its top left corner and (1, 1) its bottom right corner.</param>
    public Vector2 ToPixels(Vector2 position)
    {
        var cloth = parts.Cloth.Rect;
        return Canvas.ToPixels(parts.Cloth.ToWorld(new(cloth.Left + position.X * cloth.Width, cloth.Top - position.Y * cloth.Height, 0)));
    }

    /// <summary>
    /// Converts a position in the flag's local space to an offset from the flag's top left corner, in canvas units; y points down.
    /// </summary>
    internal static Vector2 ToTopLeftOffset(Vector2 local, RectTransform cloth) => new(local.X - cloth.Rect.Left, cloth.Rect.Top - local.Y);

    /// <summary>
    /// Loads the player's saved stickers and starts rendering them, so that the editor opens without a delay. Only the first call has an
    /// effect.
    /// </summary>
    public void Prepare()
    {
        if (profile is not null) return;
        profile = ProfileManager.Profile;
        var savedStickers = profile.StickerPositions.Where(static sticker => IsOnCloth(sticker.Position));
        foreach (var sticker in savedStickers)
        {
            float radius = Math.Clamp(sticker.Radius, MinRadius, MaxRadius);
            stickers.Add(StickerPointer.Build(this, parts.Stickers, sticker with { Radius = radius }, isTryOn: false));
        }
        foreach (var sticker in stickers) sticker.IsPlaced = true;
        RefreshLayer();

    }

    /// <summary>Opens the editor and slides the flag in, or closes it and lets the wind blow the flag away.</summary>
    public void SetOpen(bool open)
    {
        if (open == Object.ActiveSelf) return;

        if (open)
        {
            Prepare();
            Object.SetActive(true);
            parts.Slide.AnchoredPosition = new(-SlideDistance, 0);
            parts.Slide.MoveTo(default, SlideSeconds);
        }
        else
        {
            if (carriedSticker is not null) Drop();
            parts.Frame.Release();
            EndTwoFingerGesture();
            ValidateOwned();
            if (FlagstuffMenuController.Exists)
                FlagstuffMenuController.I.FlyAway(TakePicture(), new(ClothLeft, ClothTop));
            Object.SetActive(false);
        }
    }

    /// <summary>Adds a sticker, which the player then moves with the pointer or with keys until they drop it.</summary>
    /// <param name="sticker">Type of the new sticker.</param>
    /// <param name="isTryOn">
    /// Whether the player is only previewing a sticker that they don't own. It is removed when they select or add another sticker, or close
    /// the editor.
    /// </param>
    /// <param name="pointer">The pointer dragging the sticker, or null if the player moves it with keys.</param>
    /// <returns>False if the flag is full or the player is already moving a sticker.</returns>
    public bool AddSticker(StickerType sticker, bool isTryOn, PointerEvent? pointer = null)
    {
        if (carriedSticker is not null) return false;
        ValidateOwned();
        if (stickers.Count >= FlagPicture.MaxStickers)
        {
            SoundManager.PlaySound("ArrowPlacingFailed");
            UITooltipManager.I.ShowTooltip(parts.Tooltip.Id, parts.Clear.Rect);
            return false;
        }

        var added = LastAdded = StickerPointer.Build(this, parts.Stickers, new((int)sticker, 0.5f, 0.5f, 0, default, default, NewRadius), isTryOn);
        stickers.Add(added);
        Selected = added;
        clearedStickers = [];
        grabOffset = default;
        Take(added, pointer);
        if (pointer is null) HoldByKeys(added);
        return true;
    }

    /// <summary>
    /// Removes stickers that the player was only previewing. Any that they have acquired in the meantime are kept and saved.
    /// </summary>
    public void ValidateOwned()
    {
        foreach (var sticker in stickers.Where(static sticker => sticker.IsTryOn).ToArray())
        {
            if (ProfileManager.Profile.CustomizationProfile.IsOwned(CustomizeItemType.Sticker, sticker.Placement.Type))
            {
                sticker.IsTryOn = false;
                Save();
            }
            else Remove(sticker);
        }
    }

    /// <summary>Deselects the sticker when the player presses an empty area, unless the press is part of a two-finger gesture.</summary>
    public void OnPointerDown(PointerEvent pointer) => RunDelayed(SecondFingerTime, () =>
    {
        if (fingerSpan == default) Selected = null;
    });

    protected override void OnEnabled()
    {
        Stage.Input.MultiTouch = true;
        Selected = null;
        clearedStickers = [];
    }

    protected override void OnDisabled()
    {
        Stage.Input.MultiTouch = false;
        pressedSticker = null;
        fingerSpan = default;
        shownLayout = null;
    }

    protected override void OnFrame()
    {
        // The panel that the sticker was dragged from stops reporting the drag if the list scrolls it out of view.
        if (dragPointer is { IsDragging: true }) Carry(dragPointer);
        else if (dragPointer is not null) Drop();

        if (pressedSticker is not null && Time.Now > touchTime + SecondFingerTime)
            SelectAndBringToFront(pressedSticker);
        UpdateTwoFingerGesture();

        bool isDeletePressed = Stage.Input.WentDown(KeyCode.Delete) || Stage.Input.WentDown(KeyCode.Backspace);
        if (isDeletePressed && Selected is not null && carriedSticker is null) ThrowAway(Selected);
    }

    protected override void OnLateFrame()
    {
        RefreshLayer();

        int live = stickers.Count(sticker => !parts.Layer.Contains(sticker.Placement));
        bool canDrawLive = live <= MaxLiveStickers || parts.Layer.IsReady;
        foreach (var sticker in stickers)
            sticker.SetDrawn(canDrawLive && sticker != carriedSticker && !parts.Layer.Contains(sticker.Placement));

        parts.Frame.Show(carriedSticker is null ? Selected?.Placement : null, hasOutline: !HasFocusMark);
        parts.Clear.Object.SetActive(clearedStickers.Count == 0);
        parts.Restore.Object.SetActive(clearedStickers.Count > 0);
        parts.Clear.Interactable = stickers.Count > 0;
        parts.Emblem.SetActive(IsEmpty);
        UpdateArcherFlag();
    }

    protected override void OnDestroyed() => shownPicture?.Dispose();

    /// <summary>Updates the combined image of all stickers except the topmost, which is the only one that can move.</summary>
    private void RefreshLayer()
    {
        parts.Layer.SetStickers(stickers.SkipLast(1).Select(static sticker => sticker.Placement));
        parts.Layer.Refresh();
    }

    /// <summary>Copies the player's changes to the flag beside the archer.</summary>
    private void UpdateArcherFlag()
    {
        var layout = StickersOnCloth.ToList();
        if (shownLayout?.SequenceEqual(layout) == true || painter.TryPaint(layout) is not { } painted) return;
        ArcherMenuModel.I.ShowFlag(IsEmpty ? null : painted);

        shownPicture?.Dispose();
        shownPicture = painted;
        shownLayout = layout;
    }

    private void Remove(StickerPointer sticker)
    {
        stickers.Remove(sticker);
        if (carriedSticker == sticker)
        {
            carriedSticker = null;
            dragPointer = null;
            parts.Hand.Hide();
        }
        if (Selected == sticker)
        {
            Selected = null;
            SetKeyMode(KeyMode.None);
        }
        if (LastAdded == sticker) LastAdded = null;
        sticker.Object.Destroy();
    }

    /// <summary>Removes all stickers. The restore button can bring them back until the player adds another.</summary>
    private void ClearAll()
    {
        ValidateOwned();
        clearedStickers = [.. StickersOnCloth];
        foreach (var sticker in stickers.ToArray()) Remove(sticker);
        SoundManager.PlaySound("StickerDelete");
        Save();
    }

    private void Restore()
    {
        foreach (var sticker in clearedStickers) stickers.Add(StickerPointer.Build(this, parts.Stickers, sticker, isTryOn: false));
        foreach (var sticker in stickers) sticker.IsPlaced = true;
        clearedStickers = [];
        Save();
    }

    /// <summary>
    /// Saves the flag. Does nothing if a profile from another machine has arrived since the stickers were loaded. The menus then restart.
    /// </summary>
    private void Save()
    {
        if (ProfileManager.Profile != profile) return;
        ProfileManager.SetFlag(stickers.Where(static sticker => !sticker.IsTryOn).Select(static sticker => sticker.Placement));
    }

    /// <summary>
    /// Converts screen pixels to a position relative to the flag: (0, 0) is its top left corner and (1, 1) its bottom right corner.
    /// </summary>
    private Vector2 FromPixels(Vector2 pixels) =>
        ToTopLeftOffset(Canvas.ToLocal(parts.Cloth, pixels), parts.Cloth) / new Vector2(FlagCloth.Width, FlagCloth.Height);

    /// <summary>Renders the edited flag with its stickers to a new image.</summary>
    private SKImage TakePicture()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)FlagCloth.Width, (int)FlagCloth.Height));
        using (var paper = new Paper(surface.Canvas, PaperWorld.Camp))
        {
            FlagCloth.Draw(paper, Team.You);
            if (IsEmpty) Flag.DrawEmblem(paper, FlagCloth.Height);
        }
        var clothRect = new SKRect(0, 0, FlagCloth.Width, FlagCloth.Height);
        surface.Canvas.DrawImage(ProfileManager.Profile.FlagRawTexture, clothRect, new SKSamplingOptions(SKFilterMode.Linear));
        return surface.Snapshot();
    }

    private sealed record Parts(
        RectTransform Slide, RectTransform Cloth, SceneObject Emblem, StickerLayer Layer, RectTransform Stickers, StickerFrame Frame,
        Button Clear, Button Restore, UITooltipSpot Tooltip, UIOnHardBack Back)
    {
        public StickerHand Hand { get; set; } = null!;
    }
}
