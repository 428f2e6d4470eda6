using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// One of the player's gift slots. The player starts the gift's timer and can open the gift when the time is up. The timer keeps running
/// while the game is closed, because the profile stores its start time.
/// </summary>
public sealed class UIGiftOpener : UIScript
{
    private const float GemsPerMinute = 0.08f;

    /// <summary>How far the slot moves down when a gift lands in it, in canvas units.</summary>
    private const float PressDistance = 10;
    private const float PressSeconds = 0.08f, RiseSeconds = 0.15f;

    private readonly int slot;
    private readonly Func<UIGiftManager> manager;
    private readonly Painting picture;
    private Face face = new(GiftState.Empty, 0, "", 0);
    private bool isHidden;

    private UIGiftOpener(int slot, Func<UIGiftManager> manager, Painting picture) => (this.slot, this.manager, this.picture) = (slot, manager, picture);

    /// <summary>Raised when the player clicks an empty slot. Passes the slot's rectangle.</summary>
    public event Action<RectTransform>? ClickedEmpty;

    public UIGiftManager Manager => manager();

    public GiftParams Params => ProfileManager.GetGiftParams(slot);

    /// <summary>Settings of the gift in this slot. Throws if the slot is empty.</summary>
    public GiftSettings Settings => SettingsProvider.GetGiftSettings(Params.Name!) ?? throw new InvalidOperationException($"There is no gift {Params.Name}.");

    public bool HasGift => !Params.IsEmpty;

    /// <summary>Whether this slot holds the tutorial gift, which can be opened without waiting.</summary>
    public bool IsTutorGift => Params.Name == ProfileManager.TutorGift;

    /// <summary>Price for opening the gift immediately, in gems.</summary>
    public int Price => IsTutorGift ? 0 : (int)MathF.Ceiling((float)TimeLeft.TotalMinutes * GemsPerMinute);

    private TimeSpan TimeLeft => ProfileManager.GetTimeLeft(Params);

    internal static UIGiftOpener Build(PageMaker make, RectTransform row, int slot, Func<UIGiftManager> manager)
    {
        UIGiftOpener opener = null!;
        var button = new Button();
        var picture = make.Paper.Paint(row, $"Gift {slot}", () => (opener.face, button.State), Draw, overhang: 40);
        picture.IsPointerTarget = true;
        picture.Rect.SizeDelta = new(MenuParts.RowHeight);
        picture.Rect.AnchoredPosition = new(MenuParts.GetGiftX(slot), Style.H - MenuParts.RowTop - MenuParts.RowHeight / 2);
        picture.Object.Add(button);
        picture.Object.Add<ClickSound>();
        opener = picture.Object.Add(new UIGiftOpener(slot, manager, picture));
        button.Clicked += opener.OnClick;
        return opener;

        static void Draw(Paper p, Vector2 size, (Face Face, ControlState Control) now) =>
            MenuParts.GiftSlot(p, 0, 0, size.X, now.Face.State, now.Face.Rarity, now.Face.Text, now.Face.Progress, now.Control);
    }

    public GiftOpenState GetOpenState()
    {
        if (!Params.IsStarted) return GiftOpenState.NotStarted;
        return TimeLeft > TimeSpan.Zero ? GiftOpenState.InProgress : GiftOpenState.Ready;
    }

    public string GetTimerText() => UITimerCounter.Describe(TimeLeft);

    /// <summary>Returns the remaining time as a short text: in whole hours, or in minutes if less than an hour is left.</summary>
    public string GetLockTimerText()
    {
        var left = TimeLeft;
        return left.TotalHours >= 1
            ? NumberFormatHelper.Format((int)left.TotalHours) + Localization.Get("hour_short")
            : NumberFormatHelper.Format((int)Math.Ceiling(left.TotalMinutes)) + Localization.Get("minute_short");
    }

    public void StartUnlock()
    {
        if (Params.IsStarted) return;
        ProfileManager.SetGiftParams(slot, Params with { IsStarted = true, StartDate = TimeManager.UtcNow });
    }

    public void ShortenTimer(int minutes)
    {
        if (GetOpenState() != GiftOpenState.InProgress) return;
        ProfileManager.SetGiftParams(slot, Params with { StartDate = Params.StartDate.AddMinutes(-minutes) });
    }

    /// <summary>Opens the gift and empties the slot.</summary>
    /// <param name="pay">Called to charge the player when the slot is emptied. Pass null if there is nothing to pay.</param>
    public void OpenGift(Action? pay = null) => GiftOpeningPopup.Open(Settings, Params.Level, () =>
    {
        pay?.Invoke();
        ProfileManager.ClearGiftSlot(slot);
    });

    /// <summary>
    /// Sets whether the slot looks empty even though it holds a gift, for example while the gift is still flying towards it.
    /// </summary>
    public void SetHidden(bool hidden)
    {
        isHidden = hidden;
        Refresh();
    }

    /// <summary>Plays the animation of a gift landing in the slot, which moves the slot down and up again.</summary>
    public void PlayPressed()
    {
        var rest = Object.Rect.AnchoredPosition;
        Object.Rect.MoveTo(rest - new Vector2(0, PressDistance), PressSeconds, onEnd: () => Object.Rect.MoveTo(rest, RiseSeconds));
    }

    public void Refresh()
    {
        var now = GetFace();
        if (now == face) return;
        face = now;
        picture.Redraw();                                   // frees the cached images, which won't be needed again
    }

    protected override void OnFrame()
    {
        if (!Params.IsStarted) return;
        var start = TimeManager.ClampToNow(Params.StartDate);
        if (start != Params.StartDate) ProfileManager.SetGiftParams(slot, Params with { StartDate = start });
        Refresh();
    }

    private Face GetFace()
    {
        if (!HasGift || isHidden) return new(GiftState.Empty, 0, "", 0);
        int rarity = GamePictures.RarityOf(Enum.Parse<GiftType>(Settings.Name));
        var state = IsTutorGift ? GiftOpenState.Ready : GetOpenState();
        return state switch
        {
            GiftOpenState.NotStarted => new(GiftState.Locked, rarity, GetLockTimerText(), 0),
            // Rounded to whole seconds, so that the slot is only redrawn when its text changes.
            GiftOpenState.InProgress => new(GiftState.Opening, rarity, GetTimerText(), 1 - MathF.Ceiling((float)TimeLeft.TotalSeconds) / (Settings.Timer * 60)),
            _ => new(GiftState.Ready, rarity, Localization.Get("lbl_open"), 0),
        };
    }

    private void OnClick()
    {
        if (!HasGift) ClickedEmpty?.Invoke(Object.Rect);
        else if (GetOpenState() == GiftOpenState.Ready) OpenGift();
        else GiftOpenPopup.Show(this);
    }

    private readonly record struct Face(GiftState State, int Rarity, string Text, float Progress);
}
