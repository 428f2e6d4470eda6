using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Tracks an obstacle's health. The health lost per hit can depend on the kind of damage.</summary>
public sealed class ObstacleDestroyLogic : Script
{
    private int? health;

    /// <summary>Whether the obstacle is indestructible.</summary>
    public bool IsDisabled { get; init; }

    /// <summary>Minimum initial health. The actual value is random.</summary>
    public int MinHealth { get; init; } = 1;

    /// <summary>Maximum initial health. Exclusive, unless it equals <see cref="MinHealth"/>.</summary>
    public int MaxHealth { get; init; } = 1;

    /// <summary>Health lost per hit, for kinds of damage that don't use <see cref="DefaultDamage"/>. 0 makes a kind harmless.</summary>
    public IReadOnlyDictionary<DamageKind, int> DamageValues { get; init; } = new Dictionary<DamageKind, int>();

    /// <summary>Health lost per hit of any kind that isn't in <see cref="DamageValues"/>.</summary>
    public int DefaultDamage { get; init; } = 1;

    /// <summary>Remaining health, or -1 before the first hit.</summary>
    public int HealthLeft => health ?? -1;

    /// <summary>Applies a hit and returns whether it destroys the obstacle.</summary>
    public bool TakeDamage(DamageKind source)
    {
        int amount = DamageValues.GetValueOrDefault(source, DefaultDamage);
        if (amount == 0 || IsDisabled) return false;
        health ??= MinHealth >= MaxHealth ? MinHealth : Get<BaseObstacle>()!.Random.Next(MinHealth, MaxHealth);
        health -= amount;
        return health <= 0;
    }
}
