using Kelthorn.App;
using Kelthorn.Look;
using Kelthorn.Serialization;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Arrows;

/// <summary>
/// Status effect that traps the archer in a block of ice. After the ice has broken, frost remains and the archer's aim wavers.
/// </summary>
public sealed class FreezePostEffect(PostEffectStuff stuff, FreezeContainer tremor) : PostEffect(stuff)
{
    /// <summary>Seconds until the block of ice breaks.</summary>
    private const float BlockTime = 2;

    private ActiveAilment? ice, iceOnShield;
    private TaskInfo breakTask;
    private float direction, secondsUntilReverse, speed, offset;
    private bool isActive;

    public FreezePostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<FreezeContainer>()) { }

    public override bool PassesShield => true;

    public override bool CoversShield => true;

    protected override StatusEffectIcon Icon => StatusEffectIcon.Ice;

    public override byte[] GetSubData() => tremor.ToBytes();

    protected override string GetTooltipText() => "lbl_freeze_post_effect_tooltip";

    protected override void OnAdded()
    {
        direction = Rnd.Chance(0.5f) ? 1 : -1;
        isActive = false;
        offset = 0;
        Reverse();
        ice = Archer.Body.Stuff.ShowAilment(Ailment.Frozen, BlockTime);
        if (Archer.Body.Shield is { FreezesWithHolder: true } shield)
            iceOnShield = shield.Ailments.Add(Ailment.Frosted);
        breakTask = Tasks.RunDelayed(BlockTime, BreakIce);
    }

    protected override void OnRemoved()
    {
        breakTask.Stop();
        ice?.End();
        iceOnShield?.End();
        Archer.SetAimAngleOffset(0);
    }

    protected override void OnTurnBeginHook() => isActive = true;

    protected override void OnTurnEndHook() => isActive = false;

    protected override void OnFrame(float seconds)
    {
        if (!isActive) return;

        secondsUntilReverse -= seconds;
        if (secondsUntilReverse < 0) Reverse();
        offset += seconds * direction * speed;

        if (MathF.Abs(offset) > tremor.Dispersion)
        {
            Reverse();
            offset = MathF.CopySign(tremor.Dispersion, offset);
        }
        Archer.SetAimAngleOffset(offset);
    }

    private void Reverse()
    {
        direction = -direction;
        secondsUntilReverse = Rnd.Random(tremor.MinTime, tremor.MaxTime);
        speed = Rnd.Random(tremor.MinSpeed, tremor.MaxSpeed);
    }

    private void BreakIce()
    {
        var stuff = Archer.Body.Stuff;
        SoundManager.PlaySound("IceBreak", stuff.Hips.Position);
        VisualParticle.SpawnToward(PoolController.I.IceDestroy, stuff.Hips.Position.XY(), new(0, 1));
        ice = stuff.ShowAilment(Ailment.Frosted);
    }
}
