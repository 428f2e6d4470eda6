using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Status effect that damages the archer's shield. Ends immediately if the archer has none.</summary>
public sealed class AcidPostEffect : DamageOverTimePostEffect
{
    private ActiveAilment? slime;

    /// <summary>Creates a new acid effect.</summary>
    /// <param name="stuff">Data common to all status effects.</param>
    /// <param name="damage">Damage to the shield each time the effect acts.</param>
    public AcidPostEffect(PostEffectStuff stuff, float damage) : base(stuff, damage) { }

    public AcidPostEffect(PostEffectStuff stuff, byte[] subData) : base(stuff, subData) { }

    /// <summary>
    /// Whether the effect has been added to an archer. Further acid drops from the same arrow then have no effect on shields.
    /// </summary>
    public bool HasBeenAdded { get; private set; }

    public override bool PassesShield => true;

    protected override StatusEffectIcon Icon => StatusEffectIcon.Acid;

    private ArcherShield? Shield => Archer.ShieldSize == ShieldSize.None ? null : Archer.Body.Shield;

    protected override string GetTooltipText() => "lbl_acid_post_effect_tooltip";

    protected override void OnAdded()
    {
        HasBeenAdded = true;
        slime = Shield?.Ailments.Add(Ailment.Acid);
        base.OnAdded();
    }

    protected override void OnRemoved() => slime?.End();

    protected override void ApplyDamage()
    {
        if (Shield is { } shield)
        {
            var at = shield.Transform.Position.XY();
            shield.TakeDamage(new Damage(Damage), new(at, default, 0, DamageKind.Acid), null, null);
        }
        if (Shield is null) Archer.RemovePostEffect(this);
    }
}
