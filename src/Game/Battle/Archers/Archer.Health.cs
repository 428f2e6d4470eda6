
namespace Kelthorn.Battle;

// What hits do to him.
public sealed partial class Archer
{
    private const float BacklashLookDelay = 0.8f;

    private readonly float[] partFactors = [];
    private ArcherHealth health, shieldHealth;

    public IHealth Health => health;

    public IHealth ShieldHealth => shieldHealth;

    public ShieldSize ShieldSize { get; private set; }

    /// <summary>At the beginning of the battle.</summary>
    public float BaseHealth { get; }

    public float BaseShield { get; }

    public bool IsDead { get; private set; }

    /// <summary>Where the last hit that counted has met him.</summary>
    public BodyPart LastHitPart { get; private set; } = BodyPart.None;

    /// <summary>The training doll has been set up again and still bears what was done to it.</summary>
    public bool Revived { get; private set; }

    /// <summary>His own vampire arrow bites him while nobody sees him.</summary>
    public bool IsOffscreenBacklash { get; private set; }

    /// <inheritdoc cref="IArcherNotifier.DealDamage"/>
    public float DealDamage(float amount, DamageData data, BodyPart part, int partNum) => 0;

    public void RestoreHealth(float amount)
    {
        health.Restore(amount);
        Panel.RefreshHealth();
    }

    public void SetHealth(ArcherHealth value)
    {
        health = value;
        Panel.RefreshHealth();
    }

    public void DamageShield(float amount)
    {
        shieldHealth.TakeDamage(amount);
        Panel.OnHealthChanged(0, amount);
    }

    public void RestoreShield(float amount)
    {
        shieldHealth.Restore(amount);
        Panel.RefreshHealth();
    }

    /// <summary>His shield is broken.</summary>
    public void ClearShield() => ShieldSize = ShieldSize.None;
}
