using Kelthorn.Battle;
using Kelthorn.Look;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Gives the archer electric shocks at random intervals while they are aiming. Each shock interrupts their aim.</summary>
public sealed class ElectroPostEffect(PostEffectStuff stuff, ElectroContainer times) : PostEffect(stuff), IDebugLogger
{
    /// <summary>Seconds for which the archer's skeleton flashes when the effect begins.</summary>
    private const float FirstBlink = 0.8f;

    private ActiveAilment? sparks;
    private float untilDischarge;
    private bool isActive;

    public ElectroPostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<ElectroContainer>()) { }

    protected override EffectSign Sign => EffectSign.Spark;

    public override byte[] GetSubData() => times.ToBytes();

    protected override string GetTooltipText() => "lbl_electro_post_effect_tooltip";

    protected override void OnAdded()
    {
        this.LogDebug("ElectroPostEffect:: OnAdd");
        isActive = false;
        DrawTime();
        sparks = Archer.Body.Stuff.ShowAilment(Ailment.Charged);
        Archer.Body.Stuff.BlinkSkeleton(FirstBlink);
    }

    protected override void OnRemoved() => sparks?.End();

    protected override void OnTurnBeginHook() => isActive = true;

    protected override void OnTurnEndHook() => isActive = false;

    protected override void OnFrame(float seconds)
    {
        if (!isActive || !Archer.IsAiming) return;
        untilDischarge -= seconds;
        if (untilDischarge >= 0) return;
        this.LogDebug("ElectroPostEffect:: OnFrame:: DischargeEffect");
        DrawTime();
        Archer.Notifier.Interact(ElectroAction.Discharge);
    }

    private void DrawTime() => untilDischarge = Rnd.Random(times.MinTime, times.MaxTime);
}
