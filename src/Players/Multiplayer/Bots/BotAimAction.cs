using System.Collections;
using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Finds the shot that would hit, errs by as much as was planned, and moves the bow there with a hand that wavers and settles. The archer then holds his aim.
/// </summary>
/// <param name="archer">Who aims.</param>
/// <param name="aimPoints">Where his arrow lies, seen from where he stands, for aims evenly from 0 to 1.</param>
/// <param name="dispersion">The error, as a part of the aim.</param>
/// <param name="actualTime">Seconds that he aims.</param>
/// <param name="fullTime">Seconds in which the hand goes along its curve once.</param>
/// <param name="curve">How the hand wanders; its value is added to aim and pull in each frame.</param>
/// <param name="isArc">He shoots high.</param>
/// <param name="ignoreWind">He doesn't think of the wind.</param>
/// <param name="freezeMode">His hands are stiff with cold.</param>
public sealed class BotAimAction(
    Archer archer, Vector2[] aimPoints, float dispersion, float actualTime, float fullTime, Curve curve, bool isArc, bool ignoreWind, bool freezeMode)
    : BotAction(archer), IBotLogger
{
    /// <summary>Where the bow begins, and the frames in which it comes up.</summary>
    private const float LoweredAim = 0.4f;
    private const int RaiseFrames = 10;

    /// <summary>Seconds from the end of a disturbance until he aims again.</summary>
    private const float Recovery = 0.2f;

    private readonly BotSettings settings = SettingsProvider.GetBotSettings();
    private readonly bool towardRight = archer.OpponentSide == Side.Right;
    private Aero aero;
    private float force;
    private TaskInfo search, task;
    private bool isDone, isPaused;

    public override bool IsDone => isDone;

    /// <summary>He has been disturbed, and lost his aim.</summary>
    private bool IsDisturbed => isPaused || Archer.IsAimInterrupted;

    private Vector2 Place => Archer.Body.Position;

    public override void Begin()
    {
        (aero, force) = (Archer.Body.ArrowFactory.CurrentArrow!.GetAero(), Archer.Bow.ForceStat);
        task = Tasks.StartAsync(Aim());
    }

    public override void Pause() => isPaused = true;

    public override void Resume() => isPaused = false;

    public override void Stop()
    {
        isPaused = true;
        task.Stop();
        if (!search.IsAlive) return;
        search.Stop();
        ShowOwnMark(true);
    }

    private IEnumerator Aim()
    {
        BotAimSolution? found = null;
        ShowOwnMark(false);                             // or the search would end there
        search = BotTrajectorySolver.FindShotAsync(Place, aimPoints, aero, force, towardRight, isArc, ignoreWind, draw: false, answer => found = answer);
        while (found is null) yield return null;
        ShowOwnMark(true);
        var solution = found.Value;

        float start = Rnd.Random(settings.MinStartAim, settings.MaxStartAim);
        yield return Raise(start, solution.Pull);
        float aim = Err(solution);
        yield return Settle(start, aim, solution.Pull);
        if (!freezeMode) yield return AwaitFreeWay(aim, solution.Pull);
        this.LogBot($"End Angle Aiming: {Describe(aim)} Pulling force: {solution.Pull}");
        isDone = true;
    }

    private IEnumerator Raise(float aim, float pull)
    {
        Archer.Notifier.BeginAim();
        yield return null;
        for (int i = 0; i < RaiseFrames; i++)
        {
            Archer.Notifier.PullAim(float.Lerp(LoweredAim, aim, i / (RaiseFrames - 1f)), pull);
            yield return null;
        }
    }

    /// <summary>The aim that he will come to. It errs to the other side where it would lead out of his range or into something that stands near.</summary>
    private float Err(BotAimSolution solution)
    {
        this.LogBot($"Aiming angle before dispersion: {Describe(solution.Aim)}");
        float error = dispersion;
        if (solution.Aim + error > settings.MaxAimValue || solution.Aim + error < settings.MinAimValue)
        {
            error = -error;
            this.LogBot($"Change dispertion: {dispersion / -0.01f}");
        }
        float aim = Limit(solution.Aim + error);
        this.LogBot($"Aiming angle after dispersion: {Describe(aim)}");
        bool isBlocked = BotTrajectorySolver.IsObstacleInTheWay(Place, aimPoints, aim, solution.Pull * force, towardRight, aero, ignoreWind);
        return isBlocked ? Limit(solution.Aim - dispersion) : aim;
    }

    private IEnumerator Settle(float aim, float targetAim, float targetPull)
    {
        float time = 0, left = actualTime, pull = 0;
        while (time < left)
        {
            if (IsDisturbed)
            {
                while (isPaused || !Archer.Body.IsReady) yield return null;
                yield return Wait.Seconds(Recovery);
                Archer.Notifier.BeginAim();
                yield return PullAgain(aim, pull);
            }
            float part = time / fullTime, waver = curve.Evaluate(part);
            aim = Math.Clamp(aim + waver, 0, 1);
            aim += Math.Clamp(freezeMode ? settings.SensAnimCurveFreez : part, 0, 1) * (targetAim - aim);
            pull = Math.Clamp(targetPull + waver, 0, 1);
            Archer.Notifier.PullAim(aim, pull);
            time += Time.Delta;
            if (time > fullTime && fullTime < left) (left, time) = (left - fullTime, 0);
            yield return null;
        }
    }

    private IEnumerator PullAgain(float aim, float pull)
    {
        float duration = Rnd.Random(0.15f, 0.2f);
        for (float time = Time.Delta; time <= duration; time += Time.Delta)
        {
            Archer.Notifier.PullAim(time / duration * aim, time / duration * pull);
            yield return null;
        }
    }

    /// <summary>A bird may be passing.</summary>
    private IEnumerator AwaitFreeWay(float aim, float pull)
    {
        for (float waited = 0; waited <= settings.MaxDuration; waited += settings.TimeStep)
        {
            if (!BotTrajectorySolver.IsPathBlocked(Place, aimPoints, aim, pull * force, towardRight, aero, ignoreWind)) yield break;
            yield return Wait.Seconds(settings.TimeStep);
        }
    }

    private void ShowOwnMark(bool on)
    {
        if (Archer.Body.IsAlive()) Archer.Body.Stuff.SetTargetActive(on);
    }

    private float Limit(float aim) => Math.Clamp(aim, settings.MinAimValue, settings.MaxAimValue);

    private static string Describe(float aim) => $"{aim}  ({aim * 180}°)";
}
