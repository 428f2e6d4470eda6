using Kelthorn.Look;
using Kelthorn.Serialization;

namespace Kelthorn.Arrows;

/// <summary>Brings him health at the beginning of each of his turns.</summary>
public sealed class HealPostEffect(PostEffectStuff stuff, float health) : PostEffect(stuff)
{
    private const float LightTime = 2;

    public HealPostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<float>()) { }

    protected override EffectSign Sign => EffectSign.Healing;

    protected override ReduceType ReduceType => ReduceType.OnTurnBegin;

    public override byte[] GetSubData() => health.ToBytes();

    protected override string GetTooltipText() => "lbl_heal_post_effect_tooltip";

    protected override void OnAdded() => Shine();

    protected override void OnTurnBeginHook()
    {
        Shine();
        Archer.RestoreHealth(health);                               // in both players' games: the other one still decides now, and could keep it back
    }

    private void Shine() => Archer.Body.Stuff.ShowAilment(Ailment.Healing, LightTime);
}
