using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>How many hits an obstacle takes; each kind of damage can count differently.</summary>
public sealed class ObstacleDestroyLogic : Script
{
    private int? health;

    /// <summary>It never breaks.</summary>
    public bool IsDisabled { get; init; }

    public int MinHealth { get; init; } = 1;

    /// <summary>Never reached, unless it is the least too.</summary>
    public int MaxHealth { get; init; } = 1;

    /// <summary>What a hit of these kinds costs; 0 makes one harmless.</summary>
    public IReadOnlyDictionary<DamageKind, int> DamageValues { get; init; } = new Dictionary<DamageKind, int>();

    /// <summary>What a hit of any other kind costs.</summary>
    public int DefaultDamage { get; init; } = 1;

    /// <summary>Hits that it still takes; below 0 before the first one.</summary>
    public int Left => health ?? -1;

    /// <returns>Whether that was the end of it.</returns>
    public bool TakeDamage(DamageKind source)
    {
        int amount = DamageValues.GetValueOrDefault(source, DefaultDamage);
        if (amount == 0 || IsDisabled) return false;
        health ??= MinHealth >= MaxHealth ? MinHealth : Get<BaseObstacle>()!.Random.Next(MinHealth, MaxHealth);
        health -= amount;
        return health <= 0;
    }
}
