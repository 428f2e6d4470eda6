using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Flies through some targets, and loses strength in each.</summary>
public sealed class GhostArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    private readonly Ghost ghost = (Ghost)numbers.Other;
    private readonly float damage = BaseDamage(numbers, bowDamage);
    private readonly HashSet<IDamageReceiver> passed = [];

    public override ArrowheadType Type => ArrowheadType.Ghost;

    public override ArrowHitDetector CreateDetector(Transform root, Transform tip, Transform tail) => new PiercingArrowHitDetector(root, tip, tail, Passes);

    /// <summary>Whether it flies through what is in its way.</summary>
    private bool Passes(Hit contact)
    {
        if (GameUtils.GetDamageTarget(contact) is not { } target) return false;
        bool passes = ArrowheadParams.IsTargetTypeAllowed(contact.GetLayer(), target, ghost.PassThroughTargetTypes);
        if (passes) passed.Add(target);
        return passes;
    }

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        SoundManager.PlaySound(info.IsHitBox ? "WisplingHitDefault" : "ArrowHit", info.Point);
        float left = damage - ghost.GetDamageLossPerObstaclePassedThrough(damage) * passed.Count;
        return receiver.TakeHit(new Damage(left), Push(info, DamageKind.Ghost), Arrow, null);
    }
}
