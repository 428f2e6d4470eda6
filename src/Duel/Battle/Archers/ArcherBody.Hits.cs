using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Battle;

// What happens to the body when he is hit.
public sealed partial class ArcherBody
{
    /// <summary>Units above the ground at which the hand lets him go again.</summary>
    private const float LiftHeight = 2.5f;

    private const float LiftTime = 1.3f, HangTime = 0.15f, DropTime = 0.35f;
    private const float SlowTime = 1, FrozenTime = 1;
    private const float BlinkTime = 0.4f;
    private const float HoldAfter = 0.03f, HoldTime = 0.06f;

    /// <summary>How far the picture is shaken, in units of the world.</summary>
    private const float ReleaseJolt = 0.02f, Jolt = 0.035f, HardJolt = 0.07f;

    private const float JoltTime = 0.1f;

    private Routine? slowing;
    private LiftingHand? hand;
    private bool hasDied;

    public Vector2 LiftPoint { get; private set; }

    /// <summary>The training doll is never knocked down.</summary>
    public bool ReactsToHits => !(IsTrainingBattle && ControllerKind == ArcherControllerKind.AI);

    /// <summary>For arrows that deal with a hit on the head themselves.</summary>
    public void ReportHeadshot()
    {
        Headshot.Raise();
        if (LevelController.Exists) LevelController.I.Background?.OnHeadshot();
    }

    /// <summary>A hit on the head of this kind counts as a headshot.</summary>
    public static bool IsHeadshotKind(DamageKind kind) =>
        kind is not (DamageKind.ArrowShard or DamageKind.FireballShard or DamageKind.Bird or DamageKind.Fish or DamageKind.Laser or DamageKind.TeslaSphere);

    /// <summary>A hit that he survives.</summary>
    public void ReactToHit(float amount, DamageData data, int partNum)
    {
        if (RoundController.I.IsMaster && !TurnController.I.IsWaitingForActors && Archer.PostEffectActions == 0) return;
        var receiver = Stuff.GetPartReceiver(partNum);
        RaiseKindDamage(amount, data.Source);
        if (receiver?.Type == BodyPart.Head)
        {
            DropItems();
            if (IsHeadshotKind(data.Source)) TakeHeadshot(withSound: data.Source != DamageKind.Fire);
        }
        if (Archer.IsOffscreenBacklash) return;
        FeelBlow(receiver?.Type == BodyPart.Head ? HardJolt : Jolt);
        Keeper.Begin(new ReactToDamageAction(this, amount, data, receiver));
    }

    /// <summary>The hit that ends it.</summary>
    public void Die(float amount, DamageData data, int partNum)
    {
        RaiseKindDamage(amount, data.Source);
        if (hasDied) return;
        hasDied = true;
        if (!IsDummyBattle) SoundManager.PlaySound("WisplingDeath", Transform.Position);
        var receiver = Stuff.GetPartReceiver(partNum);
        if (receiver?.Type == BodyPart.Head && IsHeadshotKind(data.Source))
        {
            TakeHeadshot(withSound: true);
            DropItems();
        }
        FeelBlow(HardJolt);
        Keeper.Begin(new DieAction(this, data, receiver));
    }

    public void ReactToShieldHit(DamageKind kind)
    {
        FeelBlow(Jolt);
        Keeper.Begin(new ReactToShieldDamageAction(this, kind));
    }

    public void ReactToDischarge()
    {
        Figure.Pull = 0;
        Bow.SetPull(0);
        Keeper.Begin(new ReactToDischargeAction(this));
    }

    public void PlayElectroHit()
    {
        Stuff.BlinkSkeleton(BlinkTime);
        ScreenLightning.Show(Archer.Side);
        SoundManager.PlaySound("TeslaEffect");
    }

    /// <summary>Lifts him from where he lies to above where he stands, and lets him go.</summary>
    public IEnumerator LiftUp()
    {
        var ragdoll = Stuff.Ragdoll;
        hand = LiftingHand.ReachFor(Archer);
        yield return Wait.Seconds(LiftingHand.ReachTime);
        SoundManager.PlaySound("StickerTake", Stuff.Head.Position);
        ragdoll.SetBoneLayer(GameLayers.IgnoreRaycast);        // he passes through whatever he lies under
        var from = ragdoll.Grip;
        for (float time = 0; time <= LiftTime; time += Time.Delta)
        {
            ragdoll.Hook = MathUtils.GetBezierPoint2D(from, new(from.X, LiftPoint.Y), LiftPoint, Ease.Smooth(time / LiftTime));
            yield return null;
        }
        yield return Wait.Seconds(HangTime);
        StopLift();
        yield return Wait.Seconds(DropTime);
    }

    internal void StopLift()
    {
        if (IsLeaving) return;
        hand?.Release();
        hand = null;
        Stuff.Ragdoll.Hook = null;
        Stuff.Ragdoll.SetBoneLayer(GameLayers.Bones);
    }

    /// <summary>He grows stiff with cold within a second, and thaws a second later.</summary>
    /// <param name="then">What comes after that.</param>
    internal void SlowDown(Action? then = null)
    {
        slowing?.Stop();
        slowing = StartRoutine(Freeze(then));
    }

    /// <summary>How a blow moves him: stronger if it has cost much, below 0 from behind.</summary>
    internal float ForceOf(float amount, DamageData data)
    {
        float strength = Math.Clamp(0.7f + 2.5f * amount / Archer.Health.Max, 0.7f, 1.4f);
        return data.ForceDirection.X * Facing > 0 ? -strength : strength;
    }

    /// <summary>The string snaps.</summary>
    internal void FeelRelease() => Shake(ReleaseJolt * Archer.AimPower);

    private static void Shake(float amount)
    {
        if (RoundCamera.Exists) RoundCamera.I.Shake.Shake(JoltTime, amount);
    }

    /// <summary>Everything stands still for a moment, and the picture trembles.</summary>
    private void FeelBlow(float jolt)
    {
        Figure.Hold(HoldAfter, HoldTime);
        Shake(jolt);
    }

    private void TakeHeadshot(bool withSound)
    {
        ReportHeadshot();
        HeadshotStar.Show(Stuff.Head);
        if (!IsDummyBattle && RoundCamera.Exists) HeadshotStar.ShowAtPanel(Archer.Side);
        if (withSound) SoundManager.PlaySound("Headshot", Transform.Position);
    }

    private IEnumerator Freeze(Action? then)
    {
        for (float time = 0; time < SlowTime; time += Time.Delta)
        {
            Figure.Motion.Tempo = 1 - time / SlowTime;
            yield return null;
        }
        Figure.Motion.Tempo = 0;
        yield return Wait.Seconds(FrozenTime);
        Figure.Motion.Tempo = 1;
        then?.Invoke();
    }
}
