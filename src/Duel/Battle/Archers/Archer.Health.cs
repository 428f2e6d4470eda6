using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

// Health, shield and damage.
public sealed partial class Archer
{
    /// <summary>
    /// Delay before the camera moves to an archer killed by their own vampire arrow, in seconds. Only used if the arrow hit a shield.
    /// </summary>
    private const float BacklashFocusDelay = 0.8f;

    /// <summary>Damage multipliers for hits to each body part, indexed by <see cref="BodyPart"/>.</summary>
    private readonly float[] damageFactors = [.. ConfigProvider.GetDamageFactors().OrderBy(static part => part.Part).Select(static part => part.Factor)];

    private ArcherHealth health, shieldHealth;

    /// <summary>Raised after a hit, with the amounts of health and shield points lost.</summary>
    public event Action<float, float>? Hurt;

    /// <summary>Raised when health or shield points have changed for any reason other than a hit.</summary>
    public event Action? HealthSet;

    public IHealth Health => health;

    public IHealth ShieldHealth => shieldHealth;

    public ShieldSize ShieldSize { get; private set; }

    public bool IsDead { get; private set; }

    /// <summary>
    /// The body part that took the most recent damage, or <see cref="BodyPart.None"/> if that damage didn't depend on a body part.
    /// </summary>
    public BodyPart LastHitPart { get; private set; } = BodyPart.None;

    /// <summary>Whether the training dummy has been revived but still has its old status effects.</summary>
    public bool Revived { get; private set; }

    /// <summary>Whether the archer is being hurt by their own vampire arrow while outside the camera's view.</summary>
    public bool IsOffscreenBacklash { get; private set; }

    /// <summary>Damages the archer and plays their reaction or death.</summary>
    /// <inheritdoc cref="IArcherNotifier.DealDamage"/>
    /// <returns>The damage dealt, which can exceed the health that was left.</returns>
    public float DealDamage(float amount, DamageData data, BodyPart part, int partNum)
    {
        bool isBacklash = data.Source == DamageKind.VampiricBacklash;
        if (isBacklash) BeginBacklash(amount);
        var (dealt, limitedDamage) = ApplyDamage(part, amount);
        if (dealt > 0) Body.Stuff.ShowWound(data, partNum);

        if (IsDead)
        {
            Body.Die(limitedDamage, data, partNum);
            Camera?.FocusArcher(Body);
        }
        else Body.ReactToHit(dealt, data, partNum);

        if (isBacklash) EndBacklash();
        return dealt;
    }

    /// <summary>Returns how much health the archer loses from a hit to the given body part.</summary>
    public float GetHealthLoss(float amount, BodyPart part) => (FactorOf(part) * Math.Clamp(amount, 0, float.MaxValue)).Round();

    public void RestoreHealth(float amount)
    {
        health.Restore(amount);
        HealthSet.Raise();
    }

    public void SetHealth(ArcherHealth value)
    {
        health = value;
        HealthSet.Raise();
    }

    public void DamageShield(float amount)
    {
        shieldHealth.TakeDamage(amount);
        Hurt.Raise(0, amount);
    }

    public void RestoreShield(float amount)
    {
        shieldHealth.Restore(amount);
        HealthSet.Raise();
    }

    /// <summary>Sets <see cref="ShieldSize"/> to none. Called when the archer's shield has broken.</summary>
    public void ClearShield() => ShieldSize = ShieldSize.None;

    /// <summary>Subtracts a hit's damage from the archer's health.</summary>
    /// <returns>The full damage, and the damage limited to the health that was left.</returns>
    private (float Dealt, float Limited) ApplyDamage(BodyPart part, float amount)
    {
        LastHitPart = part;
        float dealt = GetHealthLoss(amount, part);
        float healthBefore = health.Current;
        SetDead(health.TakeDamage(dealt));
        Hurt.Raise(dealt, 0);
        return (dealt, Math.Clamp(FactorOf(part) * amount, 0, healthBefore));
    }

    private float FactorOf(BodyPart part) => part == BodyPart.None ? 1 : damageFactors[(int)part];

    private void SetDead(bool dead)
    {
        if (dead == IsDead) return;
        bool isTrainingDoll = IsBot && RoundController.I.GameMode == GameMode.Training;
        if (isTrainingDoll) Tasks.RunDelayed(TrainingStrategy.DummyTurnPause, Revive);
        else IsDead = dead;
    }

    private void Revive()
    {
        Body.RestoreShield();
        ShieldSize = ShieldSize.Medium;
        RestoreHealth(health.Max);
        RestoreShield(shieldHealth.Max);
        Revived = true;
    }

    /// <summary>Prevents the camera from turning to an archer who is hurt by their own vampire arrow, unless the hit is lethal.</summary>
    private void BeginBacklash(float amount)
    {
        if (Camera is not { } camera) return;
        if (amount < health.Current)
        {
            camera.IsLocked = true;
            var view = RoundCamera.I.ViewBounds;
            IsOffscreenBacklash = Body.Position.X < view.Left || Body.Position.X > view.Right;
        }
        else if (VampireArrowhead.HasHitShield)
        {
            camera.IsLocked = true;
            Tasks.RunDelayed(BacklashFocusDelay, () => camera.FocusArcher(Body));
        }
    }

    private void EndBacklash()
    {
        if (Camera is { } camera) camera.IsLocked = false;
        IsOffscreenBacklash = false;
    }
}
