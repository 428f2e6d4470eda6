using System.Collections;
using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Finds a shot that hits the target, adds an aiming error, and moves the bow there with a human-like wobble. The archer is still aiming
/// when this step is done.
/// </summary>
/// <param name="archer">The bot's archer.</param>
/// <param name="aimPoints">Start positions of the arrow, relative to the archer, for aims evenly spaced from 0 to 1.</param>
/// <param name="dispersion">Aiming error to add, on the same scale as the aim. Can be negative.</param>
/// <param name="actualTime">How long the archer aims, in seconds.</param>
/// <param name="fullTime">
/// Duration of one pass through the wobble curve, in seconds. If the archer aims for longer, the curve repeats.
/// </param>
/// <param name="curve">Aim wobble. The curve's value is added to the aim and the pull every frame.</param>
/// <param name="isArc">Whether to shoot in a high arc.</param>
/// <param name="ignoreWind">Whether to search for a shot as if there were no wind.</param>
/// <param name="freezeMode">Whether the archer is frozen. Frozen archers tremble, and shoot without waiting for a clear path.</param>
public sealed class BotAimAction(
    Archer archer, Vector2[] aimPoints, float dispersion, float actualTime, float fullTime, Curve curve, bool isArc, bool ignoreWind, bool freezeMode)
    : BotAction(archer), IBotLogger
{
    /// <summary>Aim at which the archer starts to raise the bow. 0 is straight down, 0.5 is straight ahead.</summary>
    private const float LoweredAim = 0.4f;

    /// <summary>Number of frames it takes to raise the bow.</summary>
    private const int RaiseFrames = 10;

    /// <summary>Delay before the archer aims again after an interruption, in seconds.</summary>
    private const float RecoverySeconds = 0.2f;

    private readonly BotSettings settings = SettingsProvider.GetBotSettings();
    private readonly bool towardRight = archer.OpponentSide == Side.Right;
    private Aero aero;
    private float bowForce;
    private TaskInfo searchTask, aimTask;
    private bool isDone, isPaused;

    public override bool IsDone => isDone;

    /// <summary>Whether the step is paused or the archer has been interrupted, for example by a hit.</summary>
    private bool IsInterrupted => isPaused || Archer.IsAimInterrupted;

    private Vector2 Position => Archer.Body.Position;

    public override void Begin()
    {
        aero = Archer.Body.ArrowFactory.CurrentArrow!.GetAero();
        bowForce = Archer.Bow.ForceStat;
        aimTask = Tasks.StartAsync(Aim());
    }

    public override void Pause() => isPaused = true;

    public override void Resume() => isPaused = false;

    public override void Stop()
    {
        isPaused = true;
        aimTask.Stop();
        if (!searchTask.IsAlive) return;

        searchTask.Stop();
        SetOwnTargetActive(true);
    }

    private IEnumerator Aim()
    {
        BotAimSolution? found = null;

        // Hide the target on this archer's own body. Otherwise, the search would find it instead of the opponent's.
        SetOwnTargetActive(false);
        searchTask = BotTrajectorySolver.FindShotAsync(
            Position, aimPoints, aero, bowForce,
            towardRight, isArc, ignoreWind,
            draw: false, answer => found = answer);
        while (found is null) yield return null;
        SetOwnTargetActive(true);
        var solution = found.Value;

        float start = Rnd.Random(settings.MinStartAim, settings.MaxStartAim);
        yield return RaiseBow(start, solution.Pull);
        float aim = AddError(solution);
        yield return MoveToTargetAim(start, aim, solution.Pull);
        if (!freezeMode) yield return WaitForClearPath(aim, solution.Pull);
        this.LogBot($"End Angle Aiming: {Describe(aim)} Pulling force: {solution.Pull}");
        isDone = true;
    }

    /// <summary>Draws the bow and raises it to the given aim.</summary>
    private IEnumerator RaiseBow(float aim, float pull)
    {
        Archer.Notifier.BeginAim();
        yield return null;
        for (int i = 0; i < RaiseFrames; i++)
        {
            Archer.Notifier.PullAim(float.Lerp(LoweredAim, aim, i / (RaiseFrames - 1f)), pull);
            yield return null;
        }
    }

    /// <summary>
    /// Returns the solution's aim with the error added. Reverses the error if the aim would be out of range or the shot would hit a nearby
    /// obstacle.
    /// </summary>
    private float AddError(BotAimSolution solution)
    {
        this.LogBot($"Aiming angle before dispersion: {Describe(solution.Aim)}");
        float error = dispersion;
        if (solution.Aim + error > settings.MaxAimValue || solution.Aim + error < settings.MinAimValue)
        {
            error = -error;
            this.LogBot($"Change dispertion: {dispersion / -0.01f}");
        }

        float aim = ClampAim(solution.Aim + error);
        this.LogBot($"Aiming angle after dispersion: {Describe(aim)}");

        bool isBlocked = BotTrajectorySolver.IsObstacleInTheWay(Position, aimPoints, aim, solution.Pull * bowForce, towardRight, aero, ignoreWind);
        return isBlocked ? ClampAim(solution.Aim - dispersion) : aim;
    }

    /// <summary>
    /// Moves the bow to the target aim with a human-like wobble. After an interruption, draws the bow again and continues.
    /// </summary>
    private IEnumerator MoveToTargetAim(float aim, float targetAim, float targetPull)
    {
        float time = 0;
        float remainingTime = actualTime;
        float pull = 0;
        while (time < remainingTime)
        {
            if (IsInterrupted)
            {
                while (isPaused || !Archer.Body.IsReady) yield return null;
                yield return Wait.Seconds(RecoverySeconds);
                Archer.Notifier.BeginAim();
                yield return RedrawBow(aim, pull);
            }

            float progress = time / fullTime;
            float waver = curve.Evaluate(progress);
            aim = Math.Clamp(aim + waver, 0, 1);
            aim += Math.Clamp(freezeMode ? settings.SensAnimCurveFreez : progress, 0, 1) * (targetAim - aim);
            pull = Math.Clamp(targetPull + waver, 0, 1);
            Archer.Notifier.PullAim(aim, pull);

            time += Time.Delta;
            if (time > fullTime && fullTime < remainingTime)
            {
                remainingTime -= fullTime;
                time = 0;
            }
            yield return null;
        }
    }

    /// <summary>Draws the bow again after an interruption.</summary>
    private IEnumerator RedrawBow(float aim, float pull)
    {
        float duration = Rnd.Random(0.15f, 0.2f);
        for (float time = Time.Delta; time <= duration; time += Time.Delta)
        {
            Archer.Notifier.PullAim(time / duration * aim, time / duration * pull);
            yield return null;
        }
    }

    /// <summary>
    /// Waits until no moving obstacle or animal blocks the shot, but no longer than <see cref="BotSettings.MaxDuration"/>.
    /// </summary>
    private IEnumerator WaitForClearPath(float aim, float pull)
    {
        for (float waited = 0; waited <= settings.MaxDuration; waited += settings.TimeStep)
        {
            if (!BotTrajectorySolver.IsPathBlocked(Position, aimPoints, aim, pull * bowForce, towardRight, aero, ignoreWind))
                yield break;
            yield return Wait.Seconds(settings.TimeStep);
        }
    }

    private void SetOwnTargetActive(bool active)
    {
        if (Archer.Body.IsAlive()) Archer.Body.Stuff.SetTargetActive(active);
    }

    private float ClampAim(float aim) => Math.Clamp(aim, settings.MinAimValue, settings.MaxAimValue);

    private static string Describe(float aim) => $"{aim}  ({aim * 180}°)";
}
