using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Turn strategy for a duel. The two sides take turns, and the archers on each side take turns as well.</summary>
public sealed class RegularStrategy(ITurnController controller) : SequentialTurnStrategy(controller)
{
    /// <summary>Delay before the result is shown at the end of a round, in seconds.</summary>
    private const float ResultDelay = 0.5f;

    public override Location CurrentLocation => Slave.CurrentLocation;

    public override void BeginFirstTurn(Location first) => PassTo(first);

    public override void OnTurnTimeout()
    {
        Slave.OnTurnTimeout();
        NextTurn();
    }

    public override void NextTurn()
    {
        var round = RoundController.I;
        if (!round.IsEnded) PassTo(NextShooter());
        else End(round.GetCurrentTargetArcher().Side);
    }

    /// <summary>
    /// Ends the turn, because the archer's death has decided the round. If a status effect such as fire is still acting on the current
    /// archer, the turn only ends when the effect has finished.
    /// </summary>
    public override void OnArcherDied()
    {
        if (RoundController.I.IsMaster && RoundController.I.GetCurrentArcher().PostEffectActions == 0)
            TurnController.I.OnShotDone();
    }

    public override void OnPostEffectEnd()
    {
        this.LogDebug("RegularStrategy - OnPostEffectEnd");
        if (!RoundController.I.IsEnded) return;
        if (ActorsCounter.I.Count > 0 || IsWaitingForActors)
        {
            WaitForActors();
            return;
        }

        this.LogDebug("OnPostEffectEnd -- Death");
        End(RoundController.I.WinnerSide);
    }

    protected override void OnArcherShown()
    {
        Slave.OnArcherShown();
        PlayTerms.Master.ChangeWind();
        MsgRouter.Send(MsgCodeName.ArcherOnShown);
    }

    protected override void OnCameraFinished()
    {
        // Send this before the next turn begins, because the opponent's client may be authoritative from then on.
        MsgRouter.Send(MsgCodeName.OnCamFinishMoving);
        base.OnCameraFinished();
    }

    protected override IEnumerator AfterActors()
    {
        PostTurnStep.Master.Run();
        while (PostTurnStep.I.IsRunning) yield return null;
        if (RoundController.I.IsEnded) yield return Wait.Seconds(ResultDelay);
    }

    protected override void OnActorsEnd()
    {
        this.LogDebug("OnActorsEnd");
        if (RoundController.I.IsEnded) End(RoundController.I.WinnerSide);
        else PassTo(NextShooter());
    }

    private void PassTo(Location next)
    {
        SwitchTo(next);
        MsgRouter.Send(MsgCodeName.ArcherSwitch, next);
    }

    /// <summary>Returns the location of the next shooter: the other side's next archer in line.</summary>
    private Location NextShooter()
    {
        var side = CurrentLocation.Side.Opposite();
        return new(side, (Slave.PreviousLocation.Num + 1) % RoundController.I.GetArcherCount(side));
    }

    private void End(Side winner)
    {
        MsgRouter.Send(MsgCodeName.OnRoundEnded, winner);
        Slave.OnFinal(winner, GetResultText(), showText: true);
    }

    /// <summary>Returns a message that names the winner if two players share this computer, or an empty string otherwise.</summary>
    private static string GetResultText()
    {
        if (RoundController.I.GameMode != GameMode.WithFriendOffline) return "";
        return string.Format(Localization.Get("lbl_winner"), RoundController.I.GetWinnerName());
    }
}
