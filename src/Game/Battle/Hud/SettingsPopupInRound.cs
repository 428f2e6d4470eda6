/*
 * Runs the leave dialog over a round that is still being played. OnCreated prepares a hidden,
 * untouchable panel; the first Show builds the card, and Show and Hide then go through SetOpen,
 * which switches pointer blocking, the round's pause and keyboard focus together. Leave closes the
 * dialog before it concedes. The code relies on RoundController.I for the game mode and for
 * whether the round is over.
 */
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Asks the player whether he wants to leave, and lets him switch music and sounds. The battle goes on behind it.</summary>
/// <param name="make">Of the battle's world.</param>
public sealed class SettingsPopupInRound(PaperControls make) : Script
{
    private const float Width = 820, Height = 470, Inside = 40, TextHeight = 110, ButtonHeight = 108;

    private CanvasGroup group = null!;
    private Animator motion = null!;
    private Button? stay;

    public bool IsOpen { get; private set; }

    /// <summary>What it says depends on what is lost by leaving.</summary>
    private static string Keys => RoundController.I.GameMode switch
    {
        GameMode.Training or GameMode.Doll => "lbl_pause_training",
        GameMode.WithFriendOffline or GameMode.WithFriendOnline => "lbl_pause_friend",
        _ => "lbl_pause",
    };

    public void Show()
    {
        if (IsOpen || RoundController.I.IsFinished) return;
        // Built at the first opening and kept, so the texts follow the game mode of that moment.
        // It has to come before SetOpen, which gives the focus to this button.
        stay ??= Build();
        SoundManager.PlaySound("PopupOpen");
        SetOpen(true);
        motion.SetTrigger("OpenAnim");
    }

    public void Hide()
    {
        if (!IsOpen) return;
        SoundManager.PlaySound("PopupClose");
        SetOpen(false);
        motion.SetTrigger("CloseAnim");
    }

    protected override void OnCreated()
    {
        Object.Rect.Stretch();
        var cover = new SceneObject("Cover", Transform).Add(new Image { Color = make.World.Tone(8).WithAlpha(120) });
        cover.Rect.Stretch(-Width, -Width, -Width, -Width);
        motion = PaperMotion.Panel(Object.Rect);
        group = Object.Get<CanvasGroup>()!;
        (group.Alpha, group.BlocksPointer, group.Interactable) = (0, false, false);
    }

    private void SetOpen(bool open)
    {
        // One value drives all three, so a closed panel neither catches touches nor counts as
        // open.
        IsOpen = group.BlocksPointer = group.Interactable = open;
        RoundController.I.SetPaused(open);                  // nobody aims or chooses arrows meanwhile
        var events = EventSystem.Current;
        events.SendsNavigation = open;
        // Opening selects the button that stays, so a confirming key doesn't leave the battle;
        // closing clears the selection.
        events.Select(open ? stay!.Object : null);
    }

    /// <returns>The button that goes on.</returns>
    private Button Build()
    {
        string keys = Keys;
        var card = make.Card(Object.Rect, round: 28, show: 10);
        card.SizeDelta = new(Width, Height);
        make.Text(card, Localization.Get($"{keys}_title"), 40).Rect.Place(Inside, 28, Width - 140, 60);
        var text = make.Text(card, Localization.Get($"{keys}_text"), 28, heavy: false);
        text.Style = text.Style with { VerticalAlign = VerticalAlign.Top };
        text.Rect.Place(Inside, 104, Width - 2 * Inside, TextHeight);

        AddSwitch(card, Inside, Icon.Music, SaveProvider.IsMusicOn(), SoundManager.SetMusicEnabled);
        AddSwitch(card, Width / 2 + 20, Icon.Sound, SaveProvider.IsSoundOn(), SoundManager.SetSoundEnabled);
        AddButton(card, Inside, Localization.Get($"{keys}_leave"), gold: false, Leave);
        return AddButton(card, Width / 2 + 10, Localization.Get("lbl_stay"), gold: true, Hide);
    }

    private void AddSwitch(RectTransform card, float x, Icon icon, bool isOn, Action<bool> set)
    {
        // Right below the text: 104 + 110 + 16 = 230.
        const float top = 104 + TextHeight + 16;
        make.Icon(card, icon).Rect.Place(x, top + 12, 40, 40);
        var toggle = make.Switch(card, isOn);
        toggle.Rect.Place(x + 62, top, 128, 64);
        toggle.ValueChanged += on =>
        {
            set(on);
            SoundManager.PlaySound("ButtonClick");
        };
    }

    private Button AddButton(RectTransform card, float x, string text, bool gold, Action click)
    {
        var button = make.Button(card, text, gold: gold, size: 40);
        // Buttons are 820 / 2 - 40 - 10 = 360 wide. At x 40 and 420 they leave a gap of 20 between
        // them and 40 at each edge; their top is 470 - 40 - 108 = 322.
        button.Rect.Place(x, Height - Inside - ButtonHeight, Width / 2 - Inside - 10, ButtonHeight);
        button.Clicked += () =>
        {
            SoundManager.PlaySound("ButtonClick");
            click();
        };
        return button;
    }

    private void Leave()
    {
        // Hiding comes first, so that the pause and the focus are released whichever way the round
        // ends.
        Hide();
        var round = RoundController.I;
        // The round may have finished while the popup was open; then there is nothing left to
        // concede.
        if (round.IsFinished) return;
        round.Concede();
        if (round.IsVersusBattle) round.LeaveBattle();
        else round.EndRoundLeftWins();
    }
}
