using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Reaction to a hit that the archer survives. The archer either staggers, or is knocked down and lifted up again.</summary>
/// <param name="body">The archer's body.</param>
/// <param name="amount">Health lost in the hit.</param>
/// <param name="data">Position, force and source of the hit.</param>
/// <param name="part">The body part that was hit, or null if it is unknown.</param>
public sealed class ReactToDamageAction(ArcherBody body, float amount, DamageData data, PartDamageReceiver? part) : ArcherAction(body), IDebugLogger
{
    /// <summary>How long an archer lies on the ground after being knocked down, in seconds.</summary>
    private const float TimeOnTheGround = 3;

    /// <summary>Force multiplier for a fish that hits the archer's head. Other fish hits don't knock the archer down.</summary>
    private const float FishForce = 300;

    /// <summary>Force multiplier for an arc arrow that knocks the archer down.</summary>
    private const float HeavyForce = 25;

    /// <summary>Force multiplier for an explosion that knocks the archer down.</summary>
    private const float ExplosionForce = 1;

    /// <summary>How long the archer smokes after a laser hit, in seconds.</summary>
    private const float SmokeTime = 2;

    /// <summary>Coroutine that lifts the archer back up. Null unless the archer has been knocked down.</summary>
    private Routine? recovery;

    public override int Priority => 20;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug($"ReactToDamageAction -- Begin {TimeManager.Now}");
        if (part is not null) Body.Camera?.FocusArcher(Body);

        float knockForce = data.Source switch
        {
            DamageKind.Fish when part?.Type == BodyPart.Head => FishForce,
            DamageKind.Heavy => HeavyForce,
            DamageKind.Explosion when data.ForceScalar > BattleConstants.HeavyHitDamage => ExplosionForce,
            _ => 0,
        };

        if (knockForce > 0 && Body.ReactsToHits)
        {
            KnockDown(keeper, knockForce);
            return;
        }

        switch (data.Source)
        {
            case DamageKind.Fish or DamageKind.Heavy:
                Stagger("default", HitAnimationVariants.NextRolled(HitKind.DefDmg));
                break;
            case DamageKind.Explosion:
                Stagger("default", HitAnimationVariants.NextCycled(HitKind.DefDmg));
                break;
            default:
                TakeHit();
                break;
        }
    }

    public override void End(bool interrupted)
    {
        this.LogDebug($"ReactToDamageAction -- End {TimeManager.Now}");
        Body.SetShieldPose(false);
        if (!interrupted || recovery is null) return;
        recovery.Stop();
        Body.StopLift();
    }

    /// <summary>Makes the archer drop their shield and stagger after an ordinary hit.</summary>
    private void TakeHit()
    {
        Body.DropShieldNextFrame();
        if (data.Source == DamageKind.Fire) SoundManager.PlaySound("FireEffect", Body.Transform.Position);
        if (data.Source == DamageKind.Ice) Body.SlowDown();
        if (data.Source == DamageKind.Laser) Body.Stuff.ShowAilment(Ailment.Smoking, SmokeTime);

        var (move, kind) = FindMove();
        Stagger(move, HitAnimationVariants.NextRolled(kind));
        if (!Body.IsDummyBattle)
            SoundManager.PlayOwnedSound(this, "WisplingHit", restart: true, position: Body.Transform.Position);
    }

    /// <summary>Returns the name of the reaction animation, and the hit kind used to choose its variant.</summary>
    private (string Move, HitKind Kind) FindMove() => data.Source switch
    {
        DamageKind.Fire => ("fire", HitKind.FireDmg),
        DamageKind.Laser => ("laser", HitKind.LaserDmg),
        DamageKind.Tesla => ("electro", HitKind.TeslaDmg),
        DamageKind.Bird => ("bird", HitKind.BirdDmg),
        DamageKind.ArrowShard or DamageKind.FireballShard => ("default", HitKind.DefDmg),
        _ when part is null || amount <= 0 => ("default", HitKind.DefDmg),
        _ => part.Type switch
        {
            BodyPart.Leg => ("leg", HitKind.LegDmg),
            BodyPart.Spine3 => ("chest", HitKind.ChestDmg),
            BodyPart.Head => ("head", HitKind.HeadDmg),
            _ => ("belly", HitKind.StomDmg),
        },
    };

    private void Stagger(string move, int variant) => Play(move, variant, Body.GetReactionForce(amount, data));

    private void KnockDown(ActionKeeper keeper, float force)
    {
        Body.DropItems();
        Body.Stuff.GoRagdoll(true);
        Body.Stuff.Push(data.ForceVector * force);
        recovery = Body.StartRoutine(Recover(keeper));
    }

    /// <summary>Coroutine that lifts the archer back up and then ends the action.</summary>
    private IEnumerator Recover(ActionKeeper keeper)
    {
        yield return Wait.Seconds(TimeOnTheGround - LiftingHand.ReachTime);
        yield return Body.LiftUp();
        Body.Stuff.GoRagdoll(false);
        yield return Wait.Until(() => !Body.Stuff.Ragdoll.IsRagdolled); // otherwise, the next action would begin in mid-air
        keeper.End();
    }
}
