using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// An archer's hit box for damage that doesn't depend on the body part, such as explosions. Ignores all hits until <see cref="Bind"/> has
/// been called.
/// </summary>
public class BodyDamageReceiver : DamageReceiver
{
    private BitMask acceptedKinds;

    public Archer Archer { get; private set; } = null!;

    protected override BitMask AcceptedKinds => acceptedKinds;

    /// <summary>Assigns the hit box to an archer. Until then, it ignores all hits.</summary>
    public virtual void Bind(Archer archer)
    {
        Archer = archer;
        acceptedKinds.AddAll();
    }

    /// <summary>Returns whether a hit does the same damage no matter which body part it hits.</summary>
    public static bool IgnoresParts(ArrowController? arrow, DamageKind kind) =>
        kind is DamageKind.ArrowShard or DamageKind.FireballShard or DamageKind.Tesla || arrow is { IsIgnoreParts: true };

    protected sealed override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        // Damage from these sources is a fraction of the archer's maximum health.
        if (data.Source is DamageKind.FireballShard or DamageKind.Bird or DamageKind.Fish)
            amount = new(MathF.Round(amount.Base * Archer.Health.Max));

        float dealt = ApplyToArcher(amount, data, IgnoresParts(arrow, data.Source));
        if (effect is not null && !Archer.IsDead) Archer.Notifier.AddPostEffect(effect);
        return dealt;
    }

    protected virtual float ApplyToArcher(Damage amount, DamageData data, bool ignoreParts) => Archer.Notifier.DealDamage(amount.Base, data, BodyPart.None, -1);
}
