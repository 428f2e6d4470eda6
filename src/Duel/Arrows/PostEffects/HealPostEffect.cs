using Kelthorn.Look;
using Kelthorn.Serialization;

namespace Kelthorn.Arrows;

/// <summary>Status effect that heals the archer at the start of each of their turns.</summary>
public sealed class HealPostEffect(PostEffectStuff stuff, float health) : PostEffect(stuff)
{
    private const float LightTime = 2;

    public HealPostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<float>()) { }

    protected override StatusEffectIcon Icon => StatusEffectIcon.Healing;

    protected override ReduceType ReduceType => ReduceType.OnTurnBegin;

    public override byte[] GetSubData() => health.ToBytes();

    protected override string GetTooltipText() => "lbl_heal_post_effect_tooltip";

    protected override void OnAdded() => Shine();

    protected override void OnTurnBeginHook()
    {
        Shine();
        // Both clients do this themselves. The opponent's client is still authoritative at this point and could withhold the health.
        Archer.RestoreHealth(health);
    }

    private void Shine() => Archer.Body.Stuff.ShowAilment(Ailment.Healing, LightTime);
}
