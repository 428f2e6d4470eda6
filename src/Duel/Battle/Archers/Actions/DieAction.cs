using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Plays an archer's death, using either a ragdoll or an animation.</summary>
/// <param name="body">The archer's body.</param>
/// <param name="data">Position, force and source of the fatal hit.</param>
/// <param name="part">The body part that was hit, or null if it is unknown.</param>
public sealed class DieAction(ArcherBody body, DamageData data, PartDamageReceiver? part) : ArcherAction(body), IDebugLogger
{
    /// <summary>How long the turn waits for a falling ragdoll, in seconds. Also how long an archer killed by fire burns.</summary>
    private const float FallTime = 3;

    /// <summary>Multiplier for the force with which an arc arrow pushes the ragdoll.</summary>
    private const float HeavyForce = 8;

    public override int Priority => 110;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug("DieAction:: Begin");
        Body.RaiseDying();
        Body.Stuff.SetReceiversActive(false);
        RoundController.I.OnArcherDied(Archer);

        bool isBlownAway = data.Source is DamageKind.Heavy or DamageKind.Explosion && !Body.IsTrainingBattle;
        bool isFalling = (isBlownAway || Body.Stuff.Ragdoll.State == RagdollState.Ragdolled) && TryFall();
        if (isFalling) Body.RunDelayed(FallTime, keeper.End);
        else Collapse();
    }

    /// <summary>Turns the body into a ragdoll and pushes it in the direction of the hit.</summary>
    /// <returns>False if the archer can't fall because they are still getting up after a previous fall.</returns>
    private bool TryFall()
    {
        Body.DropItems();
        Body.Stuff.GoRagdoll(true);
        if (Body.Stuff.Ragdoll.State != RagdollState.Ragdolled) return false;
        Body.Figure.Motion.Play("killed");
        Body.Stuff.Push(data.ForceVector * (data.Source == DamageKind.Heavy ? HeavyForce : 1));
        return true;
    }

    /// <summary>Makes the archer drop their shield and plays the death animation for the body part that was hit.</summary>
    private void Collapse()
    {
        Body.DropShieldNextFrame();
        if (data.Source == DamageKind.Fire) Body.Stuff.ShowAilment(Ailment.Burning, FallTime);
        var (move, kind) = part?.Type switch
        {
            BodyPart.Leg => ("die-leg", HitKind.LegDeath),
            BodyPart.Spine3 => ("die-chest", HitKind.ChestDeath),
            BodyPart.Head => ("die-head", HitKind.HeadDeath),
            _ => ("die-belly", HitKind.StomDeath),
        };
        Play(move, HitAnimationVariants.NextCycled(kind), Body.GetReactionForce(0, data));
    }
}
