using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Flies through some things, and is weaker and paler after each.</summary>
public sealed class GhostArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    private readonly Ghost ghost = (Ghost)numbers.Other;
    private readonly float damage = BaseDamage(numbers, bowDamage);

    /// <summary>Things may have several hit boxes.</summary>
    private readonly HashSet<object> passed = [];

    public override ArrowheadType Type => ArrowheadType.Ghost;

    private float DamageLeft => Math.Max(0, damage - ghost.GetDamageLossPerObstaclePassedThrough(damage) * passed.Count);

    public override ArrowHitDetector CreateDetector(Transform root, Transform tip, Transform tail) => new PiercingArrowHitDetector(root, tip, tail, Passes);

    public override float GetMaxDamage(float head) => (damage * head).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        ShowHit(info);
        return receiver.TakeHit(new Damage(DamageLeft), Push(info, DamageKind.Ghost), Arrow, null);
    }

    /// <summary>Whether it flies through what is in its way.</summary>
    private bool Passes(Hit contact)
    {
        if (GameUtils.GetDamageTarget(contact) is not { } target || !ArrowheadParams.IsTargetTypeAllowed(contact.GetLayer(), target, ghost.PassThroughTargetTypes)) return false;
        if (passed.Add(target is MediatorDamageReceiver { Owner: var thing } ? thing : target)) Arrow.Object.Get<ArrowView>()!.Strength = DamageLeft / damage;
        return true;
    }
}
