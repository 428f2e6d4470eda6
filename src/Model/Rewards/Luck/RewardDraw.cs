using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>What chests and gifts have in common when their cards are drawn: the chances, the player's bad luck that raises them, and the log.</summary>
internal abstract class RewardDraw(RewardSettings settings, RewardMainSettings rules, ProfileData profile) : IRewardsLogger
{
    protected ProfileData Profile { get; } = profile;

    /// <summary>A thing that comes again is drawn anew so many times; then the last one stands.</summary>
    protected const int MaxRedraws = 20;

    /// <summary>The rarest first; what it leaves free goes to the others. Normal cards take the rest.</summary>
    protected static readonly RarityType[] rarities = [RarityType.Legendary, RarityType.Epic, RarityType.Rare, RarityType.Normal];

    private readonly HashSet<(PityType, RarityType)> looked = [];

    protected List<RewardCardRecord> Records { get; } = [];

    protected RewardCardRecord Record(RewardCardKind kind, RarityType rarity, string name = "")
    {
        var record = new RewardCardRecord(kind, rarity, name);
        Records.Add(record);
        return record;
    }

    /// <summary>How likely something is now.</summary>
    /// <param name="isHelped">Vain openings add to the chance.</param>
    protected DropOdds Expect(PityType type, RarityType rarity, float chance, bool isHelped)
    {
        if (!isHelped) return new(type, rarity, chance, 0, 0, 0);
        var timers = Profile.PityTimersData;
        return new(type, rarity, chance, PityTimerManager.GetExtraChance(timers, type, rarity, rules.GetPityData(type, rarity)),
            PityTimerManager.GetCounter(timers, type, rarity), PityTimerManager.GetTarget(timers, type, rarity));
    }

    /// <summary>This opening counts for the timer, whether something comes of it or not.</summary>
    protected void LookFor(PityType type, RarityType rarity) => looked.Add((type, rarity));

    /// <summary>What has come is waited for anew.</summary>
    protected bool Roll(DropOdds prospect, RewardCardRecord record)
    {
        record.Prospect = prospect;
        if (!RollChance(prospect.Chance)) return false;
        var (type, rarity) = (prospect.Type, prospect.Rarity);
        if (rarity != RarityType.Normal) PityTimerManager.ArmTimer(Profile.PityTimersData, type, rarity, rules.GetPityData(type, rarity));
        return true;
    }

    /// <summary>Whether a thing has come too often lately. The first time it is welcome, and after as many times as there are chances all begins anew.</summary>
    /// <param name="count">How often it has come.</param>
    protected bool IsTryToRepeatedItem(string name, int count, IReadOnlyList<float> chances, Action<int> setCount, RewardCardRecord record)
    {
        setCount(count < chances.Count ? count + 1 : 0);
        float chance = count > 0 && count <= chances.Count ? chances[count - 1] : -1;
        bool isRepeated = RollChance(chance);
        record.AddRepeatCheck(new(name, count, chance, isRepeated));
        return isRepeated;
    }

    /// <summary>Once all is drawn.</summary>
    protected void Finish(string summary = "")
    {
        foreach (var (type, rarity) in looked) PityTimerManager.AdvanceTimer(Profile.PityTimersData, type, rarity, rules);
        this.LogRewards($"{settings.Name}\n{RewardCardRecord.Header}\n{string.Join('\n', Records)}{summary}");
    }

    private bool RollChance(float chance)
    {
        bool isLucky = Rnd.Chance(chance);
        if (settings.RandomFunctionWriteInLog) this.LogRewards($"{(isLucky ? "Luck" : "No luck")} with a chance of {chance}");
        return isLucky;
    }
}

/// <summary>How likely something is.</summary>
/// <param name="Base">By the rule.</param>
/// <param name="Extra">For bad luck so far.</param>
/// <param name="Counter">Openings without it.</param>
/// <param name="Target">After so many it is the likeliest.</param>
internal readonly record struct DropOdds(PityType Type, RarityType Rarity, float Base, float Extra, int Counter, int Target)
{
    public float Chance => Base + Extra;
}
