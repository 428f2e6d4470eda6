using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Arrows;

/// <summary>Status effect that burns the archer. The flames flare up whenever they do damage.</summary>
public sealed class FirePostEffect : DamageOverTimePostEffect, IDebugLogger
{
    /// <summary>How long the flames stay at full strength each time they deal damage, in seconds.</summary>
    private const float FlareTime = 2;

    /// <summary>Flame strength between flare-ups, from 0 to 1.</summary>
    private const float LowFlames = 0.35f;

    private ActiveAilment? flames;

    /// <summary>Creates an effect that deals the given damage each time the flames flare up.</summary>
    public FirePostEffect(PostEffectStuff stuff, float damage) : base(stuff, damage) { }

    public FirePostEffect(PostEffectStuff stuff, byte[] subData) : base(stuff, subData) { }

    protected override StatusEffectIcon Icon => StatusEffectIcon.Fire;

    protected override string GetTooltipText() => "lbl_fire_post_effect_tooltip";

    protected override void OnAdded()
    {
        this.LogDebug("FirePostEffect -- fOnAdd");
        flames = Archer.Body.Stuff.ShowAilment(Ailment.Burning);
        base.OnAdded();
    }

    protected override void OnRemoved() => flames?.End();

    protected override void ApplyDamage()
    {
        var burning = flames!;
        burning.TargetStrength = 1;
        Tasks.RunDelayed(FlareTime, () => burning.TargetStrength = LowFlames);
        Archer.DealDamage(Damage, new() { Source = DamageKind.Fire }, BodyPart.None, -1);
    }
}
