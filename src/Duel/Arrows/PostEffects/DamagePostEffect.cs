using Kelthorn.Battle;
using Kelthorn.Look;
using Kelthorn.Serialization;

namespace Kelthorn.Arrows;

/// <summary>Status effect for a wound that costs the archer health at the start of each of their turns.</summary>
public sealed class DamagePostEffect(PostEffectStuff stuff, float damage) : PostEffect(stuff)
{
    private const float ActTime = 1;

    public DamagePostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<Damage>().Base) { }

    protected override StatusEffectIcon Icon => StatusEffectIcon.Wound;

    protected override ReduceType ReduceType => ReduceType.OnTurnBegin;

    public override byte[] GetSubData() => new Damage(damage).ToBytes();

    protected override string GetTooltipText() => "lbl_damage_post_effect_tooltip";

    protected override void OnTurnBeginHook() => Act(() => Archer.Notifier.DealDamage(damage, default, BodyPart.None, -1), holdsTurn: true, ActTime);
}
