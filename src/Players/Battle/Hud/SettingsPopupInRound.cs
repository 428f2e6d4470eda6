using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>The pause menu of a battle. The player can switch music and sound on or off, report the opponent, or leave.</summary>
public sealed class SettingsPopupInRound : PopupInRound
{
    private const float Width = 820;

    private readonly Label title;

    /// <summary>Whether music and sound were on when the menu was opened.</summary>
    private (bool Music, bool Sound) previousSettings;

    private SettingsPopupInRound(PopupFrame frame, Toggle music, Toggle sound, Button stay, Button leave, Button? complain) : base(frame)
    {
        title = frame.Title;
        music.ValueChanged += SoundManager.SetMusicEnabled;
        sound.ValueChanged += SoundManager.SetSoundEnabled;
        OnClick(stay, Hide);
        OnClick(leave, Surrender);
        if (complain is not null) OnClick(complain, Complain);
        frame.Closed = Hide;
    }

    public static SettingsPopupInRound Build(PageMaker make, RectTransform root)
    {
        var frame = PopupFrame.Build(make, root, nameof(SettingsPopupInRound), "lbl_pause", Width);
        var music = make.Switch(make.Row(frame.Card, Icon.Music, "lbl_music"), SaveProvider.IsMusicOn());
        var sound = make.Switch(make.Row(frame.Card, Icon.Sound, "lbl_sound"), SaveProvider.IsSoundOn());

        var answers = PageMaker.ButtonRow(frame.Card);
        var stay = make.RowButton(answers, "lbl_stay", gold: true);
        var leave = make.RowButton(answers, RoundController.I switch
        {
            { IsVersusBattle: true } => "lbl_pause_leave",
            { GameMode: GameMode.Doll } => "lbl_pause_doll_leave",
            _ => "lbl_pause_training_leave",
        });
        var complain = ComplaintPopupInRound.IsAvailable ? make.RowButton(answers, "lbl_complaint") : null;

        var popup = frame.Object.Add(new SettingsPopupInRound(frame, music, sound, stay, leave, complain));
        popup.Object.SetActive(false);
        return popup;
    }

    public override void Show()
    {
        LocalizationItem.Set(title, MultiplayerStuff.HasRemoteOpponent ? "lbl_menu" : "lbl_pause");
        previousSettings = (SaveProvider.IsMusicOn(), SaveProvider.IsSoundOn());
        base.Show();
    }

    public override void Hide(bool notify)
    {
        base.Hide(notify);
        var (music, sound) = (SaveProvider.IsMusicOn(), SaveProvider.IsSoundOn());
        if (music != previousSettings.Music) AnalyticsAggregator.LogMusicStatusChanged(previousSettings.Music, music);
        if (sound != previousSettings.Sound) AnalyticsAggregator.LogSoundStatusChanged(previousSettings.Sound, sound);
    }

    private void Complain()
    {
        Hide();
        RoundUI.I.ShowComplaints();
    }

    /// <summary>Closes the menu and asks the player to confirm that they want to leave the battle.</summary>
    private void Surrender()
    {
        Hide();
        if (!RoundController.I.IsEnded) OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
    }
}
