using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

// Reactions to hits.
public sealed partial class ArcherBody
{
    /// <summary>Height above the ground to which a fallen archer is lifted before being dropped, in world units.</summary>
    private const float LiftHeight = 2.5f;

    private const float LiftTime = 1.3f, HangTime = 0.15f, DropTime = 0.35f;

    /// <summary>How long it takes a frozen archer to come to a halt, in seconds.</summary>
    private const float SlowTime = 1;

    /// <summary>How long a frozen archer stands completely still, in seconds.</summary>
    private const float FrozenTime = 1;

    /// <summary>How long the archer's skeleton flashes after an electric shock, in seconds.</summary>
    private const float BlinkTime = 0.4f;

    /// <summary>How long stars circle over the archer's head after an arc arrow has hit it, in seconds.</summary>
    private const float StarsTime = 5;

    /// <summary>Delay between a hit and the brief freeze that emphasises it, in seconds.</summary>
    private const float HitFreezeDelay = 0.03f;

    /// <summary>How long the archer's figure freezes after a hit, in seconds.</summary>
    private const float HitFreezeTime = 0.06f;

    /// <summary>Maximum camera movement when shaking after a shot at full draw, in world units.</summary>
    private const float ShotShake = 0.02f;

    /// <summary>Maximum camera movement when shaking after an ordinary hit, in world units.</summary>
    private const float HitShake = 0.035f;

    /// <summary>Maximum camera movement when shaking after a lethal hit or a hit to the head, in world units.</summary>
    private const float HardHitShake = 0.07f;

    private const float ShakeTime = 0.1f;

    private Routine? freezeRoutine;
    private LiftingHand? hand;
    private ActiveAilment? stars;
    private bool hasDied;

    /// <summary>World position to which a fallen archer is lifted before being dropped.</summary>
    public Vector2 LiftPoint { get; private set; }

    /// <summary>Whether strong hits can knock the archer down. False for the training dummy.</summary>
    public bool ReactsToHits => !(IsTrainingBattle && ControllerKind == ArcherControllerKind.AI);

    /// <summary>
    /// Raises <see cref="Headshot"/> and gives the background scenery a chance to react. Only call this directly for arrows that detect
    /// headshots themselves, such as laser arrows.
    /// </summary>
    public void ReportHeadshot()
    {
        Headshot.Raise();
        if (LevelController.Exists) LevelController.I.Background?.OnHeadshot();
    }

    /// <summary>Returns whether a hit to the head with the given kind of damage counts as a headshot.</summary>
    public static bool IsHeadshotKind(DamageKind kind) =>
        kind is not (DamageKind.ArrowShard or DamageKind.FireballShard or DamageKind.Bird or DamageKind.Fish or DamageKind.Laser or DamageKind.TeslaSphere);

    /// <summary>Plays the archer's reaction to a non-lethal hit.</summary>
    public void ReactToHit(float amount, DamageData data, int partNum)
    {
        if (RoundController.I.IsMaster && !TurnController.I.IsWaitingForActors && Archer.PostEffectActions == 0) return;

        var receiver = Stuff.GetPartReceiver(partNum);
        RaiseKindDamage(amount, data.Source);
        if (receiver?.Type == BodyPart.Head)
        {
            DropItems();
            if (IsHeadshotKind(data.Source)) TakeHeadshot(withSound: data.Source != DamageKind.Fire);
            if (data.Source == DamageKind.Heavy) ShowStars();
        }

        if (Archer.IsOffscreenBacklash) return;
        EmphasiseHit(receiver?.Type == BodyPart.Head ? HardHitShake : HitShake);
        Keeper.Begin(new ReactToDamageAction(this, amount, data, receiver));
    }

    /// <summary>
    /// Plays the archer's death after a lethal hit. Later calls only raise the hit events, see <see cref="RaiseKindDamage"/>.
    /// </summary>
    public void Die(float amount, DamageData data, int partNum)
    {
        RaiseKindDamage(amount, data.Source);
        if (hasDied) return;
        hasDied = true;
        stars?.End();
        if (!IsDummyBattle) SoundManager.PlaySound("WisplingDeath", Transform.Position);

        var receiver = Stuff.GetPartReceiver(partNum);
        if (receiver?.Type == BodyPart.Head && IsHeadshotKind(data.Source))
        {
            TakeHeadshot(withSound: true);
            DropItems();
        }

        EmphasiseHit(HardHitShake);
        Keeper.Begin(new DieAction(this, data, receiver));
    }

    public void ReactToShieldHit(DamageKind kind)
    {
        EmphasiseHit(HitShake);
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

    /// <summary>Coroutine that lifts a fallen archer to <see cref="LiftPoint"/> and drops them there.</summary>
    public IEnumerator LiftUp()
    {
        var ragdoll = Stuff.Ragdoll;
        hand = LiftingHand.ReachFor(Archer);
        yield return Wait.Seconds(LiftingHand.ReachTime);
        SoundManager.PlaySound("StickerTake", Stuff.Head.Position);
        ragdoll.SetBoneLayer(GameLayers.IgnoreRaycast);     // so that nothing above the archer gets in the way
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
        if (IsBeingDestroyed) return;
        hand?.Release();
        hand = null;
        Stuff.Ragdoll.Hook = null;
        Stuff.Ragdoll.SetBoneLayer(GameLayers.Bones);
    }

    /// <summary>Freezes the archer: their movements slow to a halt within a second, and they thaw a second later.</summary>
    /// <param name="onThawed">Called when the archer can move again.</param>
    internal void SlowDown(Action? onThawed = null)
    {
        freezeRoutine?.Stop();
        freezeRoutine = StartRoutine(Freeze(onThawed));
    }

    /// <summary>
    /// Returns the strength of the archer's reaction to a hit, from 0.7 to 1.4 depending on the health lost. Negative if the hit came from
    /// behind.
    /// </summary>
    internal float GetReactionForce(float amount, DamageData data)
    {
        const float minForce = 0.7f;
        const float maxForce = 1.4f;

        float strength = Math.Clamp(minForce + 2.5f * amount / Archer.Health.Max, minForce, maxForce);
        bool isFromBehind = data.ForceDirection.X * Facing > 0;
        return isFromBehind ? -strength : strength;
    }

    /// <summary>Shakes the camera as an arrow leaves the bow.</summary>
    internal void ShakeOnShot() => Shake(ShotShake * Archer.AimPower);

    private static void Shake(float amount)
    {
        if (RoundCamera.Exists) RoundCamera.I.Shake.Shake(ShakeTime, amount);
    }

    /// <summary>Emphasises a hit: the archer's figure freezes for a moment, and the camera shakes.</summary>
    private void EmphasiseHit(float shake)
    {
        Figure.FreezeBriefly(HitFreezeDelay, HitFreezeTime);
        Shake(shake);
    }

    private void TakeHeadshot(bool withSound)
    {
        ReportHeadshot();
        HeadshotStar.Show(Stuff.Head);
        if (!IsDummyBattle && RoundCamera.Exists) HeadshotStar.ShowAtPanel(Archer.Side);
        if (withSound) SoundManager.PlaySound("Headshot", Transform.Position);
    }

    private void ShowStars()
    {
        stars?.End();
        stars = Stuff.ShowAilment(Ailment.Dazed, StarsTime);
    }

    private IEnumerator Freeze(Action? onThawed)
    {
        for (float time = 0; time < SlowTime; time += Time.Delta)
        {
            Figure.Motion.Tempo = 1 - time / SlowTime;
            yield return null;
        }

        Figure.Motion.Tempo = 0;
        yield return Wait.Seconds(FrozenTime);
        Figure.Motion.Tempo = 1;
        onThawed?.Invoke();
    }
}
