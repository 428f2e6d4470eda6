using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Moves the opponent's archer as his own game tells. What he does waits here until his body is ready for it; how he aims comes in batches and is played back
/// smoothly.
/// </summary>
public sealed class RemoteArcherController : ArcherController, IDebugLogger
{
    /// <summary>A batch has at least so many aims, one for each frame until the next one comes.</summary>
    private const int MinSamples = 30;

    private const float AimRate = 5, NearEnough = 0.01f;

    /// <summary>That can follow from each other.</summary>
    private const int MaxActions = 4;

    private readonly Queue<Action> actions = [];
    private readonly Queue<float> aims = [];
    private ArrowheadType? nextArrow;
    private float pull;
    private bool isReplaying;

    /// <summary>That he shoots next, whether he has it in his hand here or not yet.</summary>
    public ArrowheadType Arrow => nextArrow ?? Archer.CurrentArrowhead;

    public override void Setup(object setup) => ListenToTurns(switched: OnArcherSwitched, postEffectEnded: OnPosteffectEnd, timedOut: OnTurnTimedOut);

    public void BeginAim() => actions.Enqueue(Archer.BeginAim);

    public void EndAim() => actions.Enqueue(Archer.EndAim);

    public void ChangeArrow(ArrowheadType type)
    {
        nextArrow = type;
        actions.Enqueue(TakeNextArrow);
    }

    /// <param name="pull">How far the bow is drawn now.</param>
    /// <param name="samples">All that was aimed since the last batch.</param>
    public void SetAimSamples(float pull, IReadOnlyList<float> samples)
    {
        this.pull = pull;
        aims.Clear();
        foreach (float aim in samples.Count is < 2 or >= MinSamples ? samples : Stretch(samples)) aims.Enqueue(aim);
    }

    /// <summary>The shot is on its way: that is where the aim leads.</summary>
    public void SetAim(float aim, float pull) => SetAimSamples(pull, [aim]);

    /// <summary>His arrow flies already; whatever his body still does here is finished at once.</summary>
    /// <returns>The arrow.</returns>
    public ArrowController Shoot(float aim, float pull, Vector3 arrowPosition)
    {
        actions.Clear();
        aims.Clear();
        FinishActions();
        if (nextArrow is not null)
        {
            TakeNextArrow();
            FinishActions();
        }
        if (Body.ArrowFactory.CurrentArrow is null)                 // what lasts on him is still at work here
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
        if (actions.TryDequeue(out var action)) action();
        else if (Archer.IsAiming && aims.TryPeek(out float next)) FollowAim(next);
    }

    private void TakeNextArrow()
    {
        if (nextArrow is { } type) Archer.ChangeArrow(type);
        nextArrow = null;
    }

    /// <summary>The end of one can be the beginning of the next: after the shield comes the arrow.</summary>
    private void FinishActions()
    {
        for (int i = 0; i < MaxActions && !Body.Keeper.IsIdle && !Archer.IsDead; i++) Body.Keeper.End();
    }

    private void FollowAim(float next)
    {
        float now = Archer.AimBlend;
        if (now != 0 && MathF.Abs(next - now) > NearEnough) next = float.Lerp(now, next, (AimRate * Time.Delta).Saturate());
        else aims.Dequeue();
        Archer.PullAim(next, pull);
    }

    private static IEnumerable<float> Stretch(IReadOnlyList<float> samples)
    {
        for (int i = 0; i < MinSamples; i++)
        {
            float place = i * (samples.Count - 1f) / (MinSamples - 1);
            int before = Math.Min((int)place, samples.Count - 2);
            yield return float.Lerp(samples[before], samples[before + 1], place - before);
        }
    }

    private void OnArcherSwitched(Location shooter)
    {
        this.LogDebug($"OnWisplingShownHandler -- {shooter} {Archer.Location}");
        if (OnWisplingShownHandler(shooter)) Archer.OnTurnBegin();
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
