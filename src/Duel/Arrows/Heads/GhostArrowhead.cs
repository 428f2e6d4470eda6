using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Behaviour of the ghost arrow: flies through certain targets, but becomes weaker and paler with each one.</summary>
public sealed class GhostArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : Arrowhead(arrow)
{
    private readonly Ghost ghost = (Ghost)parameters.Other;
    private readonly float damage = BaseDamage(parameters, bowDamage);

    /// <summary>Targets that the arrow has flown through. A target with several hit boxes only counts once.</summary>
    private readonly HashSet<object> passedTargets = [];

    /// <summary>
    /// Detects the targets that the arrow flies through on the opponent's client, where the arrow has no other hit detector. Null on the
    /// authoritative client.
    /// </summary>
    private ArrowHitDetector? remoteDetector;

    public override ArrowheadType Type => ArrowheadType.Ghost;

    private float RemainingDamage => Math.Max(0, damage - ghost.GetDamageLossPerObstaclePassedThrough(damage) * passedTargets.Count);

    public override ArrowHitDetector CreateDetector(Transform root, Transform tip, Transform tail) =>
        new PiercingArrowHitDetector(root, tip, tail, PassesThrough);

    public override void OnLaunch()
    {
        if (RoundController.I.IsMaster) return;
        remoteDetector = CreateDetector(Arrow.Transform, Arrow.Tip, Arrow.GetBack());
        remoteDetector.Prepare(armNow: false);
    }

    public override void OnStep(float seconds) => remoteDetector?.Check();

    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        ShowHit(info);
        return receiver.TakeHit(new Damage(RemainingDamage), CreateDamageData(info, DamageKind.Ghost), Arrow, null);
    }

    /// <summary>Returns whether the arrow flies through a target. If it does, the arrow loses some of its damage.</summary>
    private bool PassesThrough(Hit contact)
    {
        if (contact.Collider!.Get<IDamageReceiver>() is not { } target) return false;
        if (!ArrowheadParams.IsTargetTypeAllowed(contact.GetLayer(), target, ghost.PassThroughTargetTypes))
            return false;

        object owner = target is MediatorDamageReceiver { Owner: var obstacle } ? obstacle : target;
        if (passedTargets.Add(owner)) Arrow.Object.Get<ArrowView>()!.Strength = RemainingDamage / damage;
        return true;
    }
}
