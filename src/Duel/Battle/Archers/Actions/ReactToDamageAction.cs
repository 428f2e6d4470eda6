using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A hit that he survives: he staggers, or is knocked down and lifted to his feet again.</summary>
/// <param name="body">Whose.</param>
/// <param name="amount">Health that it has cost.</param>
/// <param name="data">The hit.</param>
/// <param name="part">Where it has met him, if that is known.</param>
public sealed class ReactToDamageAction(ArcherBody body, float amount, DamageData data, PartDamageReceiver? part) : ArcherAction(body), IDebugLogger
{
    private const float TimeOnTheGround = 3, FishForce = 300, HeavyForce = 25, ExplosionForce = 1;
    private const float SmokeTime = 2;

    private Routine? recovery;

    public override int Priority => 20;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug($"ReactToDamageAction -- Begin {TimeManager.Now}");
        if (part is not null) Body.Camera?.FocusArcher(Body);
        float knock = data.Source switch
        {
            DamageKind.Fish when part?.Type == BodyPart.Head => FishForce,
            DamageKind.Heavy => HeavyForce,
            DamageKind.Explosion when data.ForceScalar > BattleConstants.HeavyHitDamage => ExplosionForce,
            _ => 0,
        };
        if (knock > 0 && Body.ReactsToHits) KnockDown(keeper, knock);
        else if (data.Source is DamageKind.Fish or DamageKind.Heavy) Stagger("default", HitAnimationVariants.NextRolled(HitKind.DefDmg));
        else if (data.Source is DamageKind.Explosion) Stagger("default", HitAnimationVariants.NextCycled(HitKind.DefDmg));
        else TakeHit();
    }

    public override void End(bool interrupted)
    {
        this.LogDebug($"ReactToDamageAction -- End {TimeManager.Now}");
        Body.SetShieldPose(false);
        if (!interrupted || recovery is null) return;
        recovery.Stop();
        Body.StopLift();
    }

    private void TakeHit()
    {
        Body.DropShieldSoon();
        if (data.Source == DamageKind.Fire) SoundManager.PlaySound("FireEffect", Body.Transform.Position);
        if (data.Source == DamageKind.Ice) Body.SlowDown();
        if (data.Source == DamageKind.Laser) Body.Stuff.ShowAilment(Ailment.Smoking, SmokeTime);
        var (move, kind) = FindMove();
        Stagger(move, HitAnimationVariants.NextRolled(kind));
        if (!Body.IsDummyBattle) SoundManager.PlayOwnedSound(this, "WisplingHit", restart: true, position: Body.Transform.Position);
    }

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

    private void Stagger(string move, int variant) => Play(move, variant, Body.ForceOf(amount, data));

    private void KnockDown(ActionKeeper keeper, float force)
    {
        Body.DropItems();
        Body.Stuff.GoRagdoll(true);
        Body.Stuff.Push(data.ForceVector * force);
        recovery = Body.StartRoutine(Recover(keeper));
    }

    private IEnumerator Recover(ActionKeeper keeper)
    {
        yield return Wait.Seconds(TimeOnTheGround - LiftingHand.ReachTime);
        yield return Body.LiftUp();
        Body.Stuff.GoRagdoll(false);
        yield return Wait.Until(() => !Body.Stuff.Ragdoll.IsRagdolled);        // or he would go on in the air with whatever comes next
        keeper.End();
    }
}
