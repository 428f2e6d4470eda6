using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>Music and sound in a battle, and the way out of it. It stops the battle, unless another player waits.</summary>
public sealed class SettingsPopupInRound : StandardOverlayPopup
{
    private const float Width = 820;

    private readonly Label title;

    private SettingsPopupInRound(PopupFrame frame, Toggle music, Toggle sound, Button stay, Button leave) : base(frame)
    {
        title = frame.Title;
        music.ValueChanged += SoundManager.SetMusicEnabled;
        sound.ValueChanged += SoundManager.SetSoundEnabled;
        On(stay, Hide);
        On(leave, Surrender);
        frame.Closed = Hide;
    }

    /// <param name="root">The battle's interface.</param>
    public static SettingsPopupInRound Build(PageMaker make, RectTransform root)
    {
        var frame = PopupFrame.Build(make, root, nameof(SettingsPopupInRound), "lbl_pause", Width);
        var music = make.Switch(make.Row(frame.Card, Icon.Music, "lbl_music"), SaveProvider.IsMusicOn());
        var sound = make.Switch(make.Row(frame.Card, Icon.Sound, "lbl_sound"), SaveProvider.IsSoundOn());
        var answers = PageMaker.Answers(frame.Card);
        var stay = make.Answer(answers, "lbl_stay", gold: true);
        var leave = make.Answer(answers, RoundController.I.IsVersusBattle ? "lbl_pause_leave" : "lbl_pause_training_leave");
        var popup = frame.Object.Add(new SettingsPopupInRound(frame, music, sound, stay, leave));
        popup.Object.SetActive(false);
        return popup;
    }

    public override void Show()
    {
        if (IsShown || RoundController.I.IsFinished) return;
        LocalizationItem.Set(title, MultiplayerStuff.HasRemoteOpponent ? "lbl_menu" : "lbl_pause");
        RoundController.I.SetPaused(true);
        base.Show();
    }

    public override void Hide(bool notify)
    {
        base.Hide(notify);
        RoundController.I.SetPaused(false);
    }

    public void Hide()
    {
        if (IsShown) Hide(notify: false);
    }

    /// <summary>He is asked whether he means it.</summary>
    private void Surrender()
    {
        Hide();
        if (!RoundController.I.IsFinished) OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
    }
}
