using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A hit box round the whole body of an archer. It takes nothing until it knows whose body that is.</summary>
public class BodyDamageReceiver : DamageReceiver
{
    private BitMask acceptedKinds;

    public Archer Archer { get; private set; } = null!;

    protected override BitMask AcceptedKinds => acceptedKinds;

    public virtual void Bind(Archer archer)
    {
        Archer = archer;
        acceptedKinds.AddAll();
    }

    /// <summary>Whether it makes no difference which part of the body is hit.</summary>
    public static bool IgnoresParts(ArrowController? arrow, DamageKind kind) =>
        kind is DamageKind.ArrowShard or DamageKind.FireballShard or DamageKind.Tesla || arrow is { IsIgnoreParts: true };

    protected sealed override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        // These say which part of all his health they cost.
        if (data.Source is DamageKind.FireballShard or DamageKind.Bird or DamageKind.Fish) amount = new(MathF.Round(amount.Base * Archer.Health.Max));
        float dealt = ApplyToArcher(amount, data, IgnoresParts(arrow, data.Source));
        if (effect is not null && !Archer.IsDead) Archer.Notifier.AddPostEffect(effect);
        return dealt;
    }

    protected virtual float ApplyToArcher(Damage amount, DamageData data, bool ignoreParts) => Archer.Notifier.DealDamage(amount.Base, data, BodyPart.None, -1);
}
