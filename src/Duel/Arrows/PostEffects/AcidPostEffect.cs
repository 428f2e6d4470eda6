using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Eats his shield. Without one it has nothing to do and is over at once.</summary>
public sealed class AcidPostEffect : BitingPostEffect
{
    private ActiveAilment? slime;

    /// <inheritdoc cref="BitingPostEffect(PostEffectStuff, float)"/>
    public AcidPostEffect(PostEffectStuff stuff, float damage) : base(stuff, damage) { }

    public AcidPostEffect(PostEffectStuff stuff, byte[] subData) : base(stuff, subData) { }

    /// <summary>It has been on somebody: what else the arrow has splashed about does nothing more.</summary>
    public bool HasBeenAdded { get; private set; }

    public override bool PassesShield => true;

    protected override EffectSign Sign => EffectSign.Acid;

    private ArcherShield? Shield => Archer.ShieldSize == ShieldSize.None ? null : Archer.Body.Shield;

    protected override string GetTooltipText() => "lbl_acid_post_effect_tooltip";

    protected override void OnAdded()
    {
        HasBeenAdded = true;
        slime = Shield?.Ailments.Add(Ailment.Acid);
        base.OnAdded();
    }

    protected override void OnRemoved() => slime?.End();

    protected override void Bite()
    {
        if (Shield is { } shield)
        {
            var at = shield.Transform.Position.XY();
            shield.TakeDamage(new Damage(Damage), new(at, default, 0, DamageKind.Acid), null, null);
        }
        if (Shield is null) Archer.RemovePostEffect(this);
    }
}
