using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// Base class for picking the cards of chests and gifts at random. Rolls for each drop, advances the pity timers and writes the log.
/// </summary>
internal abstract class RewardDraw(RewardSettings settings, RewardMainSettings rules, ProfileData profile) : IRewardsLogger
{
    protected ProfileData Profile { get; } = profile;

    /// <summary>Maximum number of times that a card is redrawn to avoid a repeated item. The final item is always kept.</summary>
    protected const int MaxRedraws = 20;

    /// <summary>All rarities, rarest first. Cards are rolled for each rarity in this order.</summary>
    protected static readonly RarityType[] rarities = [RarityType.Legendary, RarityType.Epic, RarityType.Rare, RarityType.Normal];

    /// <summary>Pity timers to advance when all cards have been drawn.</summary>
    private readonly HashSet<(PityType, RarityType)> countedTimers = [];

    protected List<RewardCardRecord> Records { get; } = [];

    protected RewardCardRecord Record(RewardCardKind kind, RarityType rarity, string name = "")
    {
        var record = new RewardCardRecord(kind, rarity, name);
        Records.Add(record);
        return record;
    }

    /// <summary>Returns the current odds of a drop, including the bonus from its pity timer.</summary>
    /// <param name="type">Type of the pity timer.</param>
    /// <param name="rarity">Rarity of the drop.</param>
    /// <param name="chance">Chance without the bonus, from 0 to 1.</param>
    /// <param name="usesPityTimer">Whether the pity timer raises the chance.</param>
    protected DropOdds GetOdds(PityType type, RarityType rarity, float chance, bool usesPityTimer)
    {
        if (!usesPityTimer) return new(type, rarity, chance, 0, 0, 0);

        var timers = Profile.PityTimersData;
        return new(type, rarity, chance, PityTimerManager.GetExtraChance(timers, type, rarity, rules.GetPityData(type, rarity)),
            PityTimerManager.GetCounter(timers, type, rarity), PityTimerManager.GetTarget(timers, type, rarity));
    }

    /// <summary>
    /// Makes <see cref="Finish"/> add this chest or gift to a pity timer's count, even if the timer's rarity has dropped.
    /// </summary>
    protected void CountOpening(PityType type, RarityType rarity) => countedTimers.Add((type, rarity));

    /// <summary>Rolls for a drop and records its odds. A successful roll restarts the pity timer, except for normal rarity.</summary>
    protected bool Roll(DropOdds odds, RewardCardRecord record)
    {
        record.Odds = odds;
        if (!RollChance(odds.Chance)) return false;

        var (type, rarity) = (odds.Type, odds.Rarity);
        if (rarity != RarityType.Normal)
            PityTimerManager.ArmTimer(Profile.PityTimersData, type, rarity, rules.GetPityData(type, rarity));
        return true;
    }

    /// <summary>Decides at random whether to reject a drawn item as a repeat, and advances the item's repeat counter.</summary>
    /// <param name="name">Name of the item, for the log.</param>
    /// <param name="count">Current value of the item's repeat counter. At 0, the item is never rejected.</param>
    /// <param name="chances">
    /// Chances of rejection, from 0 to 1. The first one applies when the counter is 1. After the last one, the counter returns to 0.
    /// </param>
    /// <param name="setCount">Stores the new value of the counter.</param>
    /// <param name="record">Log entry of the card.</param>
    protected bool IsTryToRepeatedItem(string name, int count, IReadOnlyList<float> chances, Action<int> setCount, RewardCardRecord record)
    {
        setCount(count < chances.Count ? count + 1 : 0);
        float chance = count > 0 && count <= chances.Count ? chances[count - 1] : -1;
        bool isRepeated = RollChance(chance);
        record.AddRepeatCheck(new(name, count, chance, isRepeated));
        return isRepeated;
    }

    /// <summary>Advances the pity timers and writes the log. Call this after all cards have been drawn.</summary>
    protected void Finish(string summary = "")
    {
        foreach (var (type, rarity) in countedTimers) PityTimerManager.AdvanceTimer(Profile.PityTimersData, type, rarity, rules);
        this.LogRewards($"{settings.Name}\n{RewardCardRecord.Header}\n{string.Join('\n', Records)}{summary}");
    }

    private bool RollChance(float chance)
    {
        bool isLucky = Rnd.Chance(chance);
        if (settings.RandomFunctionWriteInLog)
            this.LogRewards($"{(isLucky ? "Luck" : "No luck")} with a chance of {chance}");
        return isLucky;
    }
}

/// <summary>Odds of a drop, and the state of its pity timer.</summary>
/// <param name="Type">Type of the pity timer.</param>
/// <param name="Rarity">Rarity of the drop.</param>
/// <param name="BaseChance">Chance from the settings, from 0 to 1.</param>
/// <param name="ExtraChance">Bonus from the pity timer, from 0 to 1.</param>
/// <param name="Counter">Number of openings that the pity timer has counted since it last restarted.</param>
/// <param name="Target">Number of openings after which the bonus reaches its maximum.</param>
internal readonly record struct DropOdds(PityType Type, RarityType Rarity, float BaseChance, float ExtraChance, int Counter, int Target)
{
    public float Chance => BaseChance + ExtraChance;
}
