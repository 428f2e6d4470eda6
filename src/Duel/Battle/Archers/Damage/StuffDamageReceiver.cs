using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>Ground, walls and other dead things: arrows stick in what returns damage, and glance off what returns none.</summary>
public sealed class StuffDamageReceiver : DamageReceiver
{
    /// <summary>The part of the damage that it keeps off, 0 to 1.</summary>
    public float Prevent { get; init; }

    protected override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) =>
        Math.Clamp(amount.Base - amount.Base * Prevent, 0, amount.Base);
}
