using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Arrows;

/// <summary>
/// Status effect that covers the archer in moss and makes a swamp grow over the edges of the screen. Both players see the swamp, no matter
/// which archer has the effect.
/// </summary>
public sealed class SwampPostEffect(PostEffectStuff stuff) : PostEffect(stuff)
{
    private ActiveAilment? moss;

    protected override StatusEffectIcon Icon => StatusEffectIcon.Swamp;

    public override byte[]? GetSubData() => null;

    protected override string GetTooltipText() => "lbl_swamp_post_effect_tooltip";

    protected override void OnAdded() => moss = Archer.Body.Stuff.ShowAilment(Ailment.Poisoned);

    protected override void OnRemoved() => moss?.End();
}
