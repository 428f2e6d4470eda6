using Kelthorn.Battle;
using Kelthorn.Look;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Status effect that gives the archer electric shocks at random intervals while they are aiming. Each shock interrupts their aim.
/// </summary>
public sealed class ElectroPostEffect(PostEffectStuff stuff, ElectroContainer interval) : PostEffect(stuff), IDebugLogger
{
    /// <summary>How long the archer's skeleton flashes when the effect starts, in seconds.</summary>
    private const float FirstFlashTime = 0.8f;

    private ActiveAilment? sparks;
    private float secondsUntilDischarge;
    private bool isActive;

    public ElectroPostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<ElectroContainer>()) { }

    protected override StatusEffectIcon Icon => StatusEffectIcon.Spark;

    public override byte[] GetSubData() => interval.ToBytes();

    protected override string GetTooltipText() => "lbl_electro_post_effect_tooltip";

    protected override void OnAdded()
    {
        this.LogDebug("ElectroPostEffect:: OnAdd");
        isActive = false;
        PickNextDischarge();
        sparks = Archer.Body.Stuff.ShowAilment(Ailment.Charged);
        Archer.Body.Stuff.BlinkSkeleton(FirstFlashTime);
    }

    protected override void OnRemoved() => sparks?.End();

    protected override void OnTurnBeginHook() => isActive = true;

    protected override void OnTurnEndHook() => isActive = false;

    protected override void OnFrame(float seconds)
    {
        if (!isActive || !Archer.IsAiming) return;
        secondsUntilDischarge -= seconds;
        if (secondsUntilDischarge >= 0) return;
        this.LogDebug("ElectroPostEffect:: OnFrame:: DischargeEffect");
        PickNextDischarge();
        Archer.Notifier.Interact(ElectroAction.Discharge);
    }

    private void PickNextDischarge() => secondsUntilDischarge = Rnd.Random(interval.MinTime, interval.MaxTime);
}
