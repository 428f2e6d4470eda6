using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

// What hits do to him.
public sealed partial class Archer
{
    private const float BacklashLookDelay = 0.8f;

    private readonly float[] partFactors = [.. ConfigProvider.GetDamageFactors().OrderBy(static part => part.Part).Select(static part => part.Factor)];
    private ArcherHealth health, shieldHealth;

    /// <summary>So much health a blow has cost him, and so much of his shield.</summary>
    public event Action<float, float>? Hurt;

    /// <summary>Something else than a blow has changed his health or his shield.</summary>
    public event Action? HealthSet;

    public IHealth Health => health;

    public IHealth ShieldHealth => shieldHealth;

    public ShieldSize ShieldSize { get; private set; }

    public bool IsDead { get; private set; }

    /// <summary>Where the last hit that counted has met him.</summary>
    public BodyPart LastHitPart { get; private set; } = BodyPart.None;

    /// <summary>The training doll has been set up again and still bears what was done to it.</summary>
    public bool Revived { get; private set; }

    /// <summary>His own vampire arrow bites him while nobody sees him.</summary>
    public bool IsOffscreenBacklash { get; private set; }

    /// <inheritdoc cref="IArcherNotifier.DealDamage"/>
    public float DealDamage(float amount, DamageData data, BodyPart part, int partNum)
    {
        bool isBacklash = data.Source == DamageKind.VampiricBacklash;
        if (isBacklash) LookAtBacklash(amount);
        var (dealt, felt) = ApplyDamage(part, amount);
        if (dealt > 0) Body.Stuff.ShowWound(data, partNum);
        if (IsDead)
        {
            Body.Die(felt, data, partNum);
            Camera?.FocusArcher(Body);
        }
        else Body.ReactToHit(dealt, data, partNum);
        if (isBacklash) EndBacklash();
        return dealt;
    }

    /// <summary>The health that a blow of this strength costs him there.</summary>
    public float GetLoss(float amount, BodyPart part) => (FactorOf(part) * Math.Clamp(amount, 0, float.MaxValue)).Round();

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

    /// <summary>His shield is broken.</summary>
    public void ClearShield() => ShieldSize = ShieldSize.None;

    /// <returns>The health that it costs, and what is left of the blow once he has none.</returns>
    private (float Dealt, float Felt) ApplyDamage(BodyPart part, float amount)
    {
        LastHitPart = part;
        float dealt = GetLoss(amount, part), before = health.Current;
        SetDead(health.TakeDamage(dealt));
        Hurt.Raise(dealt, 0);
        return (dealt, Math.Clamp(FactorOf(part) * amount, 0, before));
    }

    private float FactorOf(BodyPart part) => part == BodyPart.None ? 1 : partFactors[(int)part];

    private void SetDead(bool dead)
    {
        if (dead == IsDead) return;
        if (IsBot && RoundController.I.GameMode == GameMode.Training) Tasks.RunDelayed(TrainingStrategy.DummyTurnPause, Revive);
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

    /// <summary>The camera stays with the one whom he has shot, unless his own bite will kill him.</summary>
    private void LookAtBacklash(float amount)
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
            Tasks.RunDelayed(BacklashLookDelay, () => camera.FocusArcher(Body));
        }
    }

    private void EndBacklash()
    {
        if (Camera is { } camera) camera.IsLocked = false;
        IsOffscreenBacklash = false;
    }
}
