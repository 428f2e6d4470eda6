using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Manages the pity timers, which increase the drop chance of a rarity the longer it hasn't dropped.</summary>
public static class PityTimerManager
{
    /// <summary>Creates the pity timers, one entry per <see cref="PityType"/>.</summary>
    public static PityTimerData[] InitPityTimers() => [.. Enum.GetValues<PityType>().Select(_ => new PityTimerData())];

    /// <summary>
    /// Restarts all timers with new random targets. Chests and gifts share the timers. If both define rules for a type, the gift rules
    /// apply.
    /// </summary>
    public static void ResetAllPityTimer(PityTimerData[] timers)
    {
        var chests = SettingsProvider.GetChestMainSettings().PityTimers;
        var gifts = SettingsProvider.GetGiftMainSettings().PityTimers;
        foreach (var type in Enum.GetValues<PityType>())
        {
            var rules = gifts.GetValueOrDefault(type) ?? chests.GetValueOrDefault(type);
            for (var rarity = RarityType.Normal; rarity < RarityType.LastElement; rarity++)
                ArmTimer(timers, type, rarity, rules?.GetValueOrDefault(rarity) ?? default);
        }
    }

    /// <summary>Restarts a timer with a new random target.</summary>
    public static void ArmTimer(PityTimerData[] timers, PityType type, RarityType rarity, PityData data)
    {
        timers[(int)type].Target[(int)rarity] = Rnd.Random(data.Min, data.Max);
        timers[(int)type].Counter[(int)rarity] = 0;
    }

    public static int GetTarget(PityTimerData[] timers, PityType type, RarityType rarity) => timers[(int)type].Target[(int)rarity];

    public static int GetCounter(PityTimerData[] timers, PityType type, RarityType rarity) => timers[(int)type].Counter[(int)rarity];

    /// <summary>Returns the bonus that a pity timer currently adds to the drop chance, from 0 to 1.</summary>
    public static float GetExtraChance(PityTimerData[] timers, PityType type, RarityType rarity, PityData data)
    {
        int counter = GetCounter(timers, type, rarity);
        if (counter == 0 || data.Progress.Count == 0) return 0;
        bool isHighest = counter == GetTarget(timers, type, rarity) || counter >= data.Progress.Count;
        float percent = isHighest ? data.Progress[^1] : data.Progress[counter];
        return percent / 100;
    }

    /// <summary>Adds one opening to a pity timer, and restarts the timer if the count exceeds its target.</summary>
    public static void AdvanceTimer(PityTimerData[] timers, PityType type, RarityType rarity, RewardMainSettings settings)
    {
        int openings = ++timers[(int)type].Counter[(int)rarity];
        if (openings > GetTarget(timers, type, rarity))
            ArmTimer(timers, type, rarity, settings.GetPityData(type, rarity));
    }
}
