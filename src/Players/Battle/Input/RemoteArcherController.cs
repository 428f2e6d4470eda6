using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Controls the opponent's archer according to messages from the opponent's client. Actions are queued until the archer is ready for them.
/// Aim samples arrive in batches and are played back smoothly.
/// </summary>
public sealed class RemoteArcherController : ArcherController, IDebugLogger
{
    /// <summary>
    /// Number of aim samples to play back per batch. Batches with more or fewer are interpolated to last until the next one arrives.
    /// </summary>
    private const int SamplesPerBatch = 30;

    /// <summary>Number of aim samples to play back per second, at any frame rate.</summary>
    private const float SamplesPerSecond = 60;

    /// <summary>How quickly the archer's aim approaches an aim sample, per second. Higher values follow more closely.</summary>
    private const float AimRate = 5;

    /// <summary>Maximum difference between the archer's aim and a sample at which the sample counts as reached.</summary>
    private const float AimTolerance = 0.01f;

    /// <summary>Maximum number of consecutive actions that <see cref="FinishActions"/> completes. Each action can start another.</summary>
    private const int MaxActions = 4;

    /// <summary>The opponent's actions that the archer hasn't carried out yet.</summary>
    private readonly Queue<Action> pendingActions = [];

    /// <summary>Aim directions that the archer hasn't followed yet. 0 is straight down, 1 is straight up.</summary>
    private readonly Queue<float> aimSamples = [];

    /// <summary>Arrow type that the opponent has selected but the archer hasn't changed to yet, or null.</summary>
    private ArrowheadType? nextArrow;
    private float pull;

    /// <summary>Number of aim samples to play back next. Includes the fraction left over from the previous frame.</summary>
    private float dueSamples;

    /// <summary>Whether the archer carries out queued actions. False until the archer's first turn.</summary>
    private bool isReplaying;

    /// <summary>Arrow type that the opponent has selected. The archer may not have changed to it yet.</summary>
    public ArrowheadType Arrow => nextArrow ?? Archer.CurrentArrowhead;

    public override void Setup(object setup) => ListenToTurns(
        shown: shooter => OnWisplingShownHandler(shooter),
        switched: shooter => { if (IsOwn(shooter)) Archer.OnTurnBegin(); },
        postEffectEnded: OnPosteffectEnd,
        timedOut: OnTurnTimedOut);

    public void BeginAim() => pendingActions.Enqueue(Archer.BeginAim);

    public void EndAim() => pendingActions.Enqueue(Archer.EndAim);

    public void ChangeArrow(ArrowheadType type)
    {
        nextArrow = type;
        pendingActions.Enqueue(TakeNextArrow);
    }

    /// <summary>Replaces the aim samples that the archer follows.</summary>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    /// <param name="samples">Aim directions since the last batch. 0 is straight down, 1 is straight up.</param>
    public void SetAimSamples(float pull, IReadOnlyList<float> samples)
    {
        this.pull = pull;
        aimSamples.Clear();
        foreach (float aim in samples.Count < 2 ? samples : Interpolate(samples)) aimSamples.Enqueue(aim);
    }

    /// <summary>Moves the aim towards its final direction. Called when a shot has been reported but isn't due yet.</summary>
    public void SetAim(float aim, float pull) => SetAimSamples(pull, [aim]);

    /// <summary>
    /// Shoots immediately, because the arrow is already flying on the opponent's client. Completes the archer's unfinished actions first.
    /// </summary>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    /// <param name="arrowPosition">Start position of the arrow, in world units.</param>
    /// <returns>The arrow that was shot.</returns>
    public ArrowController Shoot(float aim, float pull, Vector3 arrowPosition)
    {
        pendingActions.Clear();
        aimSamples.Clear();
        FinishActions();

        if (nextArrow is not null)
        {
            TakeNextArrow();
            FinishActions();
        }
        if (Body.ArrowFactory.CurrentArrow is null)         // status effects are still being applied on this client
        {
            Body.PrepareArrow();
            FinishActions();
        }

        if (!Archer.IsAiming)
        {
            Archer.BeginAim();
            Archer.PullAim(Archer.AimBlend, Archer.AimPower);
        }

        var arrow = Body.ArrowFactory.CurrentArrow!;
        Archer.Shoot(aim, pull, arrowPosition);
        return arrow;
    }

    protected override void OnFrame()
    {
        if (!isReplaying || !Body.IsReady || TurnController.I.IsAboutToStart) return;
        if (pendingActions.TryDequeue(out var action)) action();
        else if (Archer.IsAiming) FollowAim();
    }

    private void TakeNextArrow()
    {
        if (nextArrow is { } type) Archer.ChangeArrow(type);
        nextArrow = null;
    }

    /// <summary>
    /// Completes the archer's current action and any that it starts. For example, dropping the shield is followed by taking an arrow.
    /// </summary>
    private void FinishActions()
    {
        for (int i = 0; i < MaxActions && !Body.Keeper.IsIdle && !Archer.IsDead; i++) Body.Keeper.End();
    }

    /// <summary>Plays back the aim samples that are due. On a slow computer, there are several per frame.</summary>
    private void FollowAim()
    {
        dueSamples += Time.Delta * SamplesPerSecond;
        for (; dueSamples >= 0.5f; dueSamples--)
            if (aimSamples.TryPeek(out float next)) FollowAim(next);
    }

    private void FollowAim(float target)
    {
        float current = Archer.AimBlend;
        if (current != 0 && MathF.Abs(target - current) > AimTolerance)
        {
            target = float.Lerp(current, target, AimRate / SamplesPerSecond);
        }
        else
        {
            aimSamples.Dequeue();
        }
        Archer.PullAim(target, pull);
    }

    /// <summary>
    /// Returns <see cref="SamplesPerBatch"/> aim samples, interpolated from a batch of another length. The batch must have at least two.
    /// </summary>
    private static IEnumerable<float> Interpolate(IReadOnlyList<float> samples)
    {
        for (int i = 0; i < SamplesPerBatch; i++)
        {
            float position = i * (samples.Count - 1f) / (SamplesPerBatch - 1);
            int index = Math.Min((int)position, samples.Count - 2);
            yield return float.Lerp(samples[index], samples[index + 1], position - index);
        }
    }

    private void OnPosteffectEnd(Location archer)
    {
        this.LogDebug($"OnPosteffectEnd -- {archer} {Archer.Location}");
        if (!IsOwn(archer) || Archer.IsDead) return;
        Body.PrepareArrow();
        isReplaying = true;
    }

    private void OnTurnTimedOut(Location shooter)
    {
        if (IsOwn(shooter)) Archer.SkipTurn();
    }
}
