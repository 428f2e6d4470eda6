using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>Popup for reporting the opponent's flag or name, which is then replaced immediately.</summary>
public sealed class ComplaintPopupInRound : PopupInRound
{
    private const float Width = 820;

    private ComplaintPopupInRound(PopupFrame frame, Button flag, Button name) : base(frame)
    {
        OnClick(flag, () => Complain(ComplaintType.Flag, flag));
        OnClick(name, () => Complain(ComplaintType.Nickname, name));
        frame.Closed = Hide;
    }

    /// <summary>Whether the player can report the opponent. Always false in training and in duels with a friend.</summary>
    public static bool IsAvailable => MultiplayerStuff.Exists && !RoundController.I.IsPracticeMode;

    public static ComplaintPopupInRound Build(PageMaker make, RectTransform root)
    {
        var frame = PopupFrame.Build(make, root, nameof(ComplaintPopupInRound), "lbl_complaint_title", Width);
        var answers = PageMaker.ButtonRow(frame.Card);
        var popup = frame.Object.Add(new ComplaintPopupInRound(
            frame,
            make.RowButton(answers, "lbl_complaint_flag"),
            make.RowButton(answers, "lbl_complaint_name")));
        popup.Object.SetActive(false);
        return popup;
    }

    /// <summary>
    /// Reports and replaces the opponent's flag or name. The button stays disabled, so each can only be reported once per battle.
    /// </summary>
    private static void Complain(ComplaintType kind, Button button)
    {
        button.Interactable = false;
        LocalizationItem.Set(button.Object.GetInChildren<Label>()!, "lbl_complaint_sent");

        var opponent = RoundController.I.GetOpponentArcher();
        var data = MultiplayerStuff.I.GetPlayerData((byte)opponent.Side);
        AnalyticsAggregator.LogComplaintSent(kind, data.PlayerID, data.GetUncensoredName());

        if (kind == ComplaintType.Flag)
        {
            opponent.Body.Flag.ResetToBlank();
        }
        else
        {
            opponent.PlayerName = Localization.Get("lbl_complaint_player_name");
            MultiplayerStuff.I.RenameOpponent(opponent.PlayerName);
            RoundUI.I.GetPlayerPanel(opponent).SetName(opponent.PlayerName);
        }

        RoundUI.I.ShowComplaintPlate();
        if (opponent.Body.ControllerKind == ArcherControllerKind.Remote)
            MsgRouter.Send(MsgCodeName.Complaints, (int)kind);
    }
}
