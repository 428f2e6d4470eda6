using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Arrows;

/// <summary>Moss hangs from him, and the swamp grows into the picture: who shoots now sees less. It is alike on all screens, whoever has it.</summary>
public sealed class SwampPostEffect(PostEffectStuff stuff) : PostEffect(stuff)
{
    private ActiveAilment? moss;

    protected override EffectSign Sign => EffectSign.Swamp;

    public override byte[]? GetSubData() => null;

    protected override string GetTooltipText() => "lbl_swamp_post_effect_tooltip";

    protected override void OnAdded() => moss = Archer.Body.Stuff.ShowAilment(Ailment.Poisoned);

    protected override void OnRemoved() => moss?.End();
}
