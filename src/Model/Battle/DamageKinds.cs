using Kelthorn.Arrows;

namespace Kelthorn.Battle;

public static class DamageKinds
{
    /// <summary>
    /// Returns the arrow type that causes this kind of damage. Returns null for acid, vampire, dispel and ghost arrows, and for damage that
    /// doesn't come from an arrow.
    /// </summary>
    public static ArrowheadType? GetArrowType(this DamageKind kind) => kind switch
    {
        DamageKind.ArrowRegular => ArrowheadType.Empty,
        DamageKind.Cluster => ArrowheadType.Cluster,
        DamageKind.Laser => ArrowheadType.Laser,
        DamageKind.Sword => ArrowheadType.Sword,
        DamageKind.ArrowShard or DamageKind.Shard => ArrowheadType.Shard,
        DamageKind.Fire => ArrowheadType.Fire,
        DamageKind.Ice => ArrowheadType.Ice,
        DamageKind.Tesla or DamageKind.TeslaSphere => ArrowheadType.Tesla,
        DamageKind.Explosion => ArrowheadType.Bomb,
        DamageKind.Heavy => ArrowheadType.Arc,
        _ => null,
    };
}
