using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A duel: the sides take turns, and each side's archers too.</summary>
public sealed class RegularStrategy(ITurnController controller) : SequentialTurnStrategy(controller)
{
    /// <summary>Seconds in which a decided round is looked at before the result is shown.</summary>
    private const float LastLook = 0.5f;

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

    /// <summary>Whoever is left has nobody to shoot at. What effects do at the beginning of a turn comes to its end first.</summary>
    public override void OnArcherDied()
    {
        if (RoundController.I.IsMaster && RoundController.I.GetCurrentArcher().PostEffectActions == 0) TurnController.I.OnShotDone();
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

    /// <summary>The word goes out first: with the next turn another game may decide.</summary>
    protected override void OnCameraFinished()
    {
        MsgRouter.Send(MsgCodeName.OnCamFinishMoving);
        base.OnCameraFinished();
    }

    protected override IEnumerator AfterActors()
    {
        PostTurnStep.Master.Run();
        while (PostTurnStep.I.IsRunning) yield return null;
        if (RoundController.I.IsEnded) yield return Wait.Seconds(LastLook);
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

    /// <summary>The last shooter of the side that comes next was the one before the present one.</summary>
    private Location NextShooter()
    {
        var side = CurrentLocation.Side.Opposite();
        return new(side, (Slave.PreviousLocation.Num + 1) % RoundController.I.GetArcherCount(side));
    }

    private void End(Side winner)
    {
        MsgRouter.Send(MsgCodeName.OnRoundEnded, winner);
        Slave.OnFinal(winner, FinalText(), showText: true);
    }

    /// <summary>Two players at one machine have to be told who of them has won.</summary>
    private static string FinalText() =>
        RoundController.I.GameMode == GameMode.WithFriendOffline ? string.Format(Localization.Get("lbl_winner"), RoundController.I.GetWinnerName()) : "";
}
