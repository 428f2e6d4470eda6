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
/// One of the player's places for gifts. A gift takes its time until it can be opened, also while the game is closed: what counts is when it was started, which the
/// profile knows.
/// </summary>
public sealed class UIGiftOpener : UIScript
{
    private const float GemsPerMinute = 0.08f, PressWay = 10, PressSeconds = 0.08f, RiseSeconds = 0.15f;

    private readonly int slot;
    private readonly Func<UIGiftManager> manager;
    private readonly Painting picture;
    private Face face = new(GiftState.Empty, 0, "", 0);
    private bool isHidden;

    private UIGiftOpener(int slot, Func<UIGiftManager> manager, Painting picture) => (this.slot, this.manager, this.picture) = (slot, manager, picture);

    /// <summary>There is no gift to open.</summary>
    public event Action<RectTransform>? ClickedEmpty;

    public UIGiftManager Manager => manager();

    public GiftParams Params => ProfileManager.GetGiftParams(slot);

    /// <summary>Of the gift that lies here.</summary>
    public GiftSettings Settings => SettingsProvider.GetGiftSettings(Params.Name!) ?? throw new InvalidOperationException($"There is no gift {Params.Name}.");

    public bool HasGift => !Params.IsEmpty;

    /// <summary>The first gift of all, which the player needn't wait for.</summary>
    public bool IsTutorGift => Params.Name == ProfileManager.TutorGift;

    /// <summary>Gems that open it now.</summary>
    public int Price => IsTutorGift ? 0 : (int)MathF.Ceiling((float)TimeLeft.TotalMinutes * GemsPerMinute);

    private TimeSpan TimeLeft => ProfileManager.GetTimeLeft(Params);

    internal static UIGiftOpener Build(PageMaker make, RectTransform row, int slot, Func<UIGiftManager> manager)
    {
        UIGiftOpener opener = null!;
        var button = new Button();
        var picture = make.Paper.Paint(row, $"Gift {slot}", () => (opener.face, button.State), Draw, overhang: 40);
        picture.IsTarget = true;
        picture.Rect.SizeDelta = new(MenuParts.Size);
        picture.Rect.AnchoredPosition = new(MenuParts.GiftAt(slot), Style.H - MenuParts.Row - MenuParts.Size / 2);
        picture.Object.Add(button);
        picture.Object.Add<ClickSound>();
        opener = picture.Object.Add(new UIGiftOpener(slot, manager, picture));
        button.Clicked += opener.OnClick;
        return opener;

        static void Draw(Paper p, Vector2 size, (Face Face, ControlState Control) now) =>
            MenuParts.GiftSlot(p, 0, 0, size.X, now.Face.State, now.Face.Rarity, now.Face.Text, now.Face.Part, now.Control);
    }

    public GiftOpenState GetOpenState() => !Params.IsStarted ? GiftOpenState.NotStarted : TimeLeft > TimeSpan.Zero ? GiftOpenState.InProgress : GiftOpenState.Ready;

    public string GetTimerText() => UITimerCounter.Describe(TimeLeft);

    /// <summary>How long it takes.</summary>
    public string GetLockTimerText()
    {
        var left = TimeLeft;
        return left.TotalHours >= 1
            ? NumberFormatHelper.Format((int)left.TotalHours) + Localization.Get("hour_short")
            : NumberFormatHelper.Format((int)Math.Ceiling(left.TotalMinutes)) + Localization.Get("minute_short");
    }

    public void StartUnlock()
    {
        if (!Params.IsStarted) ProfileManager.SetGiftParams(slot, Params with { IsStarted = true, StartDate = TimeManager.UtcNow });
    }

    public void ShortenTimer(int minutes)
    {
        if (GetOpenState() == GiftOpenState.InProgress) ProfileManager.SetGiftParams(slot, Params with { StartDate = Params.StartDate.AddMinutes(-minutes) });
    }

    /// <summary>Its place is free afterwards.</summary>
    /// <param name="pay">Takes whatever it costs besides.</param>
    public void OpenGift(Action? pay = null) => GiftOpeningPopup.Open(Settings, Params.Level, () =>
    {
        pay?.Invoke();
        ProfileManager.ClearGiftSlot(slot);
    });

    /// <summary>Lets it look empty: what belongs here is still on its way.</summary>
    public void SetHidden(bool hidden)
    {
        isHidden = hidden;
        Refresh();
    }

    /// <summary>Something has landed here.</summary>
    public void PlayPressed()
    {
        var rest = Object.Rect.AnchoredPosition;
        Object.Rect.MoveTo(rest - new Vector2(0, PressWay), PressSeconds, onEnd: () => Object.Rect.MoveTo(rest, RiseSeconds));
    }

    public void Refresh()
    {
        var now = FindFace();
        if (now == face) return;
        face = now;
        picture.Redraw();           // the former ones won't come back
    }

    protected override void OnFrame()
    {
        if (!Params.IsStarted) return;
        var start = TimeManager.ClampToNow(Params.StartDate);
        if (start != Params.StartDate) ProfileManager.SetGiftParams(slot, Params with { StartDate = start });
        Refresh();
    }

    private Face FindFace()
    {
        if (!HasGift || isHidden) return new(GiftState.Empty, 0, "", 0);
        int rarity = GamePictures.RarityOf(Enum.Parse<GiftType>(Settings.Name));
        var state = IsTutorGift ? GiftOpenState.Ready : GetOpenState();
        return state switch
        {
            GiftOpenState.NotStarted => new(GiftState.Locked, rarity, GetLockTimerText(), 0),
            // The text changes once a second, and with it the floor.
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

    private readonly record struct Face(GiftState State, int Rarity, string Text, float Part);
}
