using System.Collections;
using Kelthorn.Level;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Carries out what a <see cref="TurnStrategy"/> decides: brings the next shooter into view, reports how far the turn has come, ends the round. In an online
/// battle the other player's game has one too, which does the same at the master's word.
/// </summary>
public sealed class TurnControllerSlave : SingleBehaviour<TurnControllerSlave>, IDebugLogger
{
    /// <summary>Seconds between the result and the end of the battle.</summary>
    private const float FinalTime = 2;

    private bool finalDone, isStarting;

    public Location PreviousLocation { get; private set; }

    public Location CurrentLocation { get; private set; }

    /// <summary>The camera is on its way to the shooter.</summary>
    public bool IsSwitching { get; private set; }

    /// <summary>The camera has the shooter in view.</summary>
    public bool IsShown { get; private set; }

    public ITurnController Controller { get; private set; } = null!;

    public Archer CurrentArcher => RoundController.I.GetArcherByLocation(CurrentLocation);

    private static CameraBehavior Camera => RoundCamera.I.Behavior;

    public void SetController(ITurnController controller) => Controller = controller;

    /// <summary>The turn passes to another archer, or stays with the same one.</summary>
    /// <param name="next">Whose turn it is now.</param>
    /// <param name="transitional">Asked while the camera moves, until it is true.</param>
    /// <param name="final">Called when the camera has arrived.</param>
    public void Switch(Location next, Func<bool>? transitional, Action? final)
    {
        this.LogDebug("Switch");
        (PreviousLocation, CurrentLocation, IsSwitching, IsShown) = (CurrentLocation, next, true, false);
        Controller.OnArcherSwitched(next);
        Camera.MoveTo(CurrentArcher.Body, transitional, final);
    }

    public void OnArcherShown()
    {
        IsShown = true;
        Controller.OnArcherShown(CurrentLocation);
        ObstaclesController.I.NotifyTurnPassed();
    }

    public void OnCamFinishMoving()
    {
        this.LogDebug("TurnControllerSlave:: OnCamFinishMoving");
        IsSwitching = false;
        var archer = CurrentArcher;
        TurnController.I.RaiseShooterFramed(archer);
        Controller.OnCamFinishMoving(CurrentLocation);
        isStarting = true;
        StartRoutine(AwaitShooter(archer));
    }

    /// <summary>The shooter is ready, or the other player's game tells that he has been.</summary>
    public void StartTurn()
    {
        if (!isStarting || finalDone) return;
        isStarting = false;
        Controller.StartTurn(CurrentLocation);
    }

    public void OnTurnTimeout() => Controller.OnTurnTimeout(CurrentLocation);

    /// <summary>Ends the turn and the round; only the first call counts.</summary>
    /// <param name="winner">His side.</param>
    /// <param name="text">Why he has won, if one can't see it.</param>
    /// <param name="showText">The players look at the result before they go.</param>
    public void OnFinal(Side winner, string text, bool showText)
    {
        var round = RoundController.I;
        if (round.IsFinished || finalDone) return;
        this.LogDebug("TurnControllerSlave:: OnFinal");
        finalDone = true;
        TurnController.I.StopTurnTimer();
        ShotTimerController.I.ResetShotTimer();
        round.StopBattleMusic();
        round.GetCurrentArcher().Interact(ElectroAction.Stop);
        round.GetCurrentTargetArcher().Interact(ElectroAction.Stop);
        round.SetWinner(winner);
        if (!showText)
        {
            round.FinishRound(round.GetArcher(winner, 0));
            return;
        }
        TurnController.I.RaiseResultKnown(winner, text == "" ? TellSkippedTurns(winner) : text);
        Camera.MoveTo(round.GetArcher(winner, 0).Body, null, null);             // who cheers
        StartRoutine(Script.RunDelayedRoutine(FinalTime, () => round.FinishRound(round.GetArcher(winner, 0))));
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    /// <summary>Nothing has hit him who has lost by letting his turns pass.</summary>
    private static string TellSkippedTurns(Side winner) => RoundController.I.GetArchers(winner.Opposite()).FirstOrDefault(static archer => archer.HasSkippedTooMany) switch
    {
        null => "",
        { IsPlayer: true } => Localization.Get("lbl_game_youSkipped"),
        _ => Localization.Get("game_opposkipped"),
    };

    /// <summary>The last words of the turn before can have cost him his life, when nobody else is left to end the round.</summary>
    private IEnumerator AwaitShooter(Archer archer)
    {
        while (!archer.Body.IsReady)
        {
            if (CurrentArcher != archer) yield break;       // his turn was begun by the other game, and is over
            if (archer is { IsDead: true, PostEffectActions: 0 } && RoundController.I.IsMaster && !finalDone)
            {
                TurnController.I.OnPostEffectEnd(archer.Location);
                yield break;
            }
            yield return null;
        }
        StartTurn();
    }
}
