using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>Asks whether the player wants to leave the battle, and explains what they would lose.</summary>
public sealed class PauseOverlayPopup : StandardOverlayPopup
{
    private readonly Label title, text;
    private readonly Button stay, leave;

    private PauseOverlayPopup(PopupFrame frame, Label text, Button stay, Button leave) : base(frame)
    {
        (title, this.text, this.stay, this.leave) = (frame.Title, text, stay, leave);
        OnClick(stay, Close);
        OnClick(leave, Leave);
        leave.IgnoresStrayClicks = true;                    // partly covers the button that opens the popup
        frame.Closed = Close;
    }

    /// <summary>Prefix of the popup's text keys. It depends on what the player would lose by leaving the current game mode.</summary>
    private static string KeyPrefix => PendingBattleMode.Mode switch
    {
        GameMode.Doll => "lbl_pause_doll_",
        GameMode.Training => "lbl_pause_training_",
        GameMode.WithFriendOffline or GameMode.WithFriendOnline => "lbl_pause_friend_",
        _ => "lbl_pause_",
    };

    public static PauseOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, text, answers) = OverlayPopups.BuildMessage(make, parent, "PauseRound", "lbl_pause_title", "lbl_pause_text");
        var stay = make.RowButton(answers, "lbl_stay", gold: true);
        return frame.Object.Add(new PauseOverlayPopup(frame, text, stay, make.RowButton(answers, "lbl_pause_leave")));
    }

    public override void Setup(object[] args)
    {
        LocalizationItem.Set(title, $"{KeyPrefix}title");
        LocalizationItem.Set(text, $"{KeyPrefix}text");
        LocalizationItem.Set(leave.Object.GetInChildren<Label>(includeInactive: true)!, $"{KeyPrefix}leave");

        // The player loses nothing by leaving a tutorial battle, so the leave button is highlighted there.
        bool isLesson = PendingBattleMode.Mode == GameMode.Doll;
        PaperControls.SetGold(stay, !isLesson);
        PaperControls.SetGold(leave, isLesson);
    }

    public override void Show()
    {
        SetPaused(true);
        base.Show();
    }

    public override void Hide(bool notify)
    {
        base.Hide(notify);
        SetPaused(false);
    }

    private static void SetPaused(bool paused)
    {
        if (RoundController.Exists) RoundController.I.SetPaused(paused);
    }

    private void Leave()
    {
        Close();
        var round = RoundController.I;
        if (round.IsEnded) return;
        round.Concede();
        if (round.IsVersusBattle || MultiplayerStuff.HasRemoteOpponent) round.LeaveBattle();
        else round.EndRoundLeftWins();
    }
}
