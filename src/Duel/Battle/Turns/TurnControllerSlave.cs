using System.Collections;
using Kelthorn.Level;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Carries out the decisions of a <see cref="TurnStrategy"/>: brings the next shooter into view, reports the stages of the turn and ends
/// the round. In an online battle, each client has its own instance, and messages keep the two in sync.
/// </summary>
public sealed class TurnControllerSlave : SingleBehaviour<TurnControllerSlave>, IDebugLogger
{
    /// <summary>How long the result is shown before the battle ends, in seconds.</summary>
    private const float ResultSeconds = 2;

    private bool finalDone;

    /// <summary>Whether the camera has reached the shooter, but the turn hasn't started yet.</summary>
    private bool isStarting;

    public Location PreviousLocation { get; private set; }

    public Location CurrentLocation { get; private set; }

    /// <summary>Whether the camera is moving to the current shooter.</summary>
    public bool IsSwitching { get; private set; }

    /// <summary>Whether the current shooter has come into view.</summary>
    public bool IsShown { get; private set; }

    public ITurnController Controller { get; private set; } = null!;

    public Archer CurrentArcher => RoundController.I.GetArcherByLocation(CurrentLocation);

    private static CameraBehavior Camera => RoundCamera.I.Behavior;

    public void SetController(ITurnController controller) => Controller = controller;

    /// <summary>Passes the turn to an archer and moves the camera there. It can be the same archer as before.</summary>
    /// <param name="next">Location of the next shooter.</param>
    /// <param name="whileMoving">Called every frame during the camera movement until it returns true.</param>
    /// <param name="onArrived">Called when the camera has arrived.</param>
    public void Switch(Location next, Func<bool>? whileMoving, Action? onArrived)
    {
        this.LogDebug("Switch");
        PreviousLocation = CurrentLocation;
        CurrentLocation = next;
        IsSwitching = true;
        IsShown = false;

        Controller.OnArcherSwitched(next);
        Camera.MoveTo(CurrentArcher.Body, whileMoving, onArrived);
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

    /// <summary>
    /// Starts the turn, unless it has already started. Called when the shooter is ready on this client, or earlier if a message shows that
    /// the turn has already started on the opponent's client.
    /// </summary>
    public void StartTurn()
    {
        if (!isStarting || finalDone) return;
        isStarting = false;
        Controller.StartTurn(CurrentLocation);
    }

    public void OnTurnTimeout() => Controller.OnTurnTimeout(CurrentLocation);

    /// <summary>Ends the round. Only the first call has an effect.</summary>
    /// <param name="winner">The winning side.</param>
    /// <param name="text">
    /// Explanation of the result. Pass an empty string if the result is obvious or if the loser skipped too many turns.
    /// </param>
    /// <param name="showText">Whether to show the result for a moment before the battle ends.</param>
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

        TurnController.I.RaiseResultKnown(winner, text == "" ? GetSkippedTurnsText(winner) : text);
        Camera.MoveTo(round.GetArcher(winner, 0).Body, null, null); // the winner cheers
        StartRoutine(Script.RunDelayedRoutine(ResultSeconds, () => round.FinishRound(round.GetArcher(winner, 0))));
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    /// <summary>Returns an explanation if the loser has skipped too many turns, or an empty string otherwise.</summary>
    private static string GetSkippedTurnsText(Side winner)
    {
        var skipper = RoundController.I.GetArchers(winner.Opposite()).FirstOrDefault(static archer => archer.HasSkippedTooMany);
        return skipper switch
        {
            null => "",
            { IsPlayer: true } => Localization.Get("lbl_game_youSkipped"),
            _ => Localization.Get("game_opposkipped"),
        };
    }

    /// <summary>
    /// Starts the turn as soon as the shooter is ready. If the archer has died in the meantime, ends the round instead, because nothing
    /// else would.
    /// </summary>
    private IEnumerator AwaitShooter(Archer archer)
    {
        while (!archer.Body.IsReady)
        {
            if (CurrentArcher != archer) yield break;       // the opponent's client has already finished this turn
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
