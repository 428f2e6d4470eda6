using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Keeps count of rarities that fail to come, so that they come at last.</summary>
public static class PityTimerManager
{
    /// <summary>One for each <see cref="PityType"/>.</summary>
    public static PityTimerData[] InitPityTimers() => [.. Enum.GetValues<PityType>().Select(_ => new PityTimerData())];

    /// <summary>All begin anew. Chests and gifts share the timers; where both have a rule, that of the gifts holds.</summary>
    public static void ResetAllPityTimer(PityTimerData[] timers)
    {
        var (chests, gifts) = (SettingsProvider.GetChestMainSettings().PityTimers, SettingsProvider.GetGiftMainSettings().PityTimers);
        foreach (var type in Enum.GetValues<PityType>())
        {
            var rules = gifts.GetValueOrDefault(type) ?? chests.GetValueOrDefault(type);
            for (var rarity = RarityType.Normal; rarity < RarityType.LastElement; rarity++)
                ArmTimer(timers, type, rarity, rules?.GetValueOrDefault(rarity) ?? default);
        }
    }

    public static void ArmTimer(PityTimerData[] timers, PityType type, RarityType rarity, PityData data)
    {
        timers[(int)type].Target[(int)rarity] = Rnd.Random(data.Min, data.Max);
        timers[(int)type].Counter[(int)rarity] = 0;
    }

    public static int GetTarget(PityTimerData[] timers, PityType type, RarityType rarity) => timers[(int)type].Target[(int)rarity];

    public static int GetCounter(PityTimerData[] timers, PityType type, RarityType rarity) => timers[(int)type].Counter[(int)rarity];

    /// <summary>What the vain openings so far add to the chance.</summary>
    public static float GetExtraChance(PityTimerData[] timers, PityType type, RarityType rarity, PityData data)
    {
        int counter = GetCounter(timers, type, rarity);
        if (counter == 0 || data.Progress.Count == 0) return 0;
        return (counter == GetTarget(timers, type, rarity) || counter >= data.Progress.Count ? data.Progress[^1] : data.Progress[counter]) / 100;
    }

    /// <summary>One opening more in which it was looked for. Who has waited longest begins anew.</summary>
    public static void AdvanceTimer(PityTimerData[] timers, PityType type, RarityType rarity, RewardMainSettings settings)
    {
        if (++timers[(int)type].Counter[(int)rarity] > GetTarget(timers, type, rarity)) ArmTimer(timers, type, rarity, settings.GetPityData(type, rarity));
    }
}
