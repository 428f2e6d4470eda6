using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>The hit that ends it.</summary>
/// <param name="body">Whose.</param>
/// <param name="data">The hit.</param>
/// <param name="part">Where it has met him, if that is known.</param>
public sealed class DieAction(ArcherBody body, DamageData data, PartDamageReceiver? part) : ArcherAction(body), IDebugLogger
{
    /// <summary>Seconds that the turn waits for a body that falls freely.</summary>
    private const float FallTime = 3;

    private const float HeavyForce = 8;

    public override int Priority => 110;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug("DieAction:: Begin");
        Body.RaiseDying();
        Body.Stuff.SetReceiversActive(false);
        RoundController.I.OnArcherDied(Archer);
        bool isBlown = data.Source is DamageKind.Heavy or DamageKind.Explosion && !Body.IsTrainingBattle;
        if ((isBlown || Body.Stuff.Ragdoll.State == RagdollState.Ragdolled) && Fall()) Body.RunDelayed(FallTime, keeper.End);
        else Collapse();
    }

    /// <summary>Not while he is just being set on his feet again.</summary>
    private bool Fall()
    {
        Body.DropItems();
        Body.Stuff.GoRagdoll(true);
        if (Body.Stuff.Ragdoll.State != RagdollState.Ragdolled) return false;
        Body.Figure.Motion.Play("killed");
        Body.Stuff.Push(data.ForceVector * (data.Source == DamageKind.Heavy ? HeavyForce : 1));
        return true;
    }

    private void Collapse()
    {
        if (data.Source == DamageKind.Fire) Body.Stuff.ShowAilment(Ailment.Burning, FallTime);
        var (move, kind) = part?.Type switch
        {
            BodyPart.Leg => ("die-leg", HitKind.LegDeath),
            BodyPart.Spine3 => ("die-chest", HitKind.ChestDeath),
            BodyPart.Head => ("die-head", HitKind.HeadDeath),
            _ => ("die-belly", HitKind.StomDeath),
        };
        Play(move, HitAnimationVariants.NextCycled(kind), Body.ForceOf(0, data));
    }
}
