using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>
/// The hit box of the ground, a wall or another inanimate object. Most arrows stick in it if they do damage, and bounce off otherwise.
/// </summary>
public sealed class StuffDamageReceiver : DamageReceiver
{
    /// <summary>Fraction of the damage that the object blocks, from 0 to 1.</summary>
    public float BlockedFraction { get; init; }

    protected override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) =>
        Math.Clamp(amount.Base - amount.Base * BlockedFraction, 0, amount.Base);
}
