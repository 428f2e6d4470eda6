using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Settings of a battle pass season, including its dates, levels, prices and rewards.</summary>
public sealed record BpSeasonSettings : SettingsRecord, IValidatable
{
    [JsonPropertyName("_startBattlePassTime")] public required SerializedDateTime StartBattlePassTime { get; init; }
    [JsonPropertyName("_endBattlePassTime")] public required SerializedDateTime EndBattlePassTime { get; init; }

    /// <summary>Experience needed to complete each level, indexed by level. Levels start at 1, so the first entry isn't used.</summary>
    [JsonPropertyName("_levelExp"), MinLength(1)] public required IReadOnlyList<int> LevelExp { get; init; }

    /// <summary>Experience needed to complete each level beyond the end of <see cref="LevelExp"/>.</summary>
    [JsonPropertyName("_finalLevelExp"), Range(1, 100000)] public required int FinalLevelExp { get; init; }

    /// <summary>Rewards of each level, starting with level 1.</summary>
    [JsonPropertyName("_rewardMap"), MinLength(1)] public required IReadOnlyList<BpRewardData> RewardMap { get; init; }

    /// <summary>Additional rewards of the premium pass, which the player can claim at any level.</summary>
    [JsonPropertyName("_bonusPremiumRewards")] public required IReadOnlyList<RewardDataSerialized> BonusPremiumRewards { get; init; }

    /// <summary>Reward for each level beyond the end of <see cref="RewardMap"/>.</summary>
    [JsonPropertyName("_finalReward")] public required RewardDataSerialized FinalReward { get; init; }

    [JsonPropertyName("_customizationSets")] public required IReadOnlyList<BpCustomizationSetData> CustomizationSets { get; init; }
    [JsonPropertyName("_headerPanel"), TemplateName] public required string HeaderPanel { get; init; }
    [JsonPropertyName("_purchaseVisualObject"), TemplateName] public required string PurchaseVisualObject { get; init; }

    /// <summary>
    /// Whether battle passes are sold for real money rather than gems. Must currently be false, because no store sells them.
    /// </summary>
    [JsonPropertyName("_isIAPPurchase")] public required bool IsIAPPurchase { get; init; }

    /// <summary>IDs of store products that contain the basic pass. Not used while passes are sold for gems.</summary>
    [JsonPropertyName("_baseLots")] public required IReadOnlyList<string> BaseLots { get; init; }

    /// <summary>IDs of store products that contain the premium pass. Not used while passes are sold for gems.</summary>
    [JsonPropertyName("_premiumLots")] public required IReadOnlyList<string> PremiumLots { get; init; }

    /// <summary>IDs of store products that upgrade the basic pass to the premium pass. Not used while passes are sold for gems.</summary>
    [JsonPropertyName("_upgradeLots")] public required IReadOnlyList<string> UpgradeLots { get; init; }

    [JsonPropertyName("_purchaseGemPrice"), Range(0, 100000)] public required int PurchaseGemPrice { get; init; }
    [JsonPropertyName("_purchasePremiumGemPrice"), Range(0, 100000)] public required int PurchasePremiumGemPrice { get; init; }

    /// <summary>Number of levels that the player gains by buying the premium pass.</summary>
    [JsonPropertyName("_skipLevelsPremium"), Range(0, 100)] public required int SkipLevelsPremium { get; init; }

    /// <summary>
    /// Prices for skipping to the next level, in gems, indexed by the current level. The last price applies to all later levels.
    /// </summary>
    [JsonPropertyName("_skipLevelPrices"), MinLength(1)] public required IReadOnlyList<int> SkipLevelPrices { get; init; }

    /// <summary>Maximum number of battle pass tokens that a player can have. Each victory spends one to earn season experience.</summary>
    [JsonPropertyName("_limitTokenBP"), Range(1, 1000)] public required int LimitTokenBp { get; init; }

    /// <summary>Number of battle pass tokens per purchase.</summary>
    [JsonPropertyName("_numberTokensReceive"), Range(1, 1000)] public required int NumberTokensReceive { get; init; }

    /// <summary>Price of one token purchase, in gems.</summary>
    [JsonPropertyName("_priceToken"), Range(0, 10000)] public required int PriceToken { get; init; }

    /// <summary>Maximum number of token purchases per <see cref="ResetTimePurchasesTokens"/> period.</summary>
    [JsonPropertyName("_limitPurchasesTokens"), Range(0, 1000)] public required int LimitPurchasesTokens { get; init; }

    /// <summary>Time it takes to regain one battle pass token.</summary>
    [JsonPropertyName("_tokenRecoveryTime")] public required SerializedTimeSpan TokenRecoveryTime { get; init; }

    /// <summary>Time between resets of the token purchase limit.</summary>
    [JsonPropertyName("_resetTimePurchasesTokens")] public required SerializedTimeSpan ResetTimePurchasesTokens { get; init; }
    [JsonPropertyName("_extraRewardSettings")] public BpExtraRewardSettings? ExtraRewardSettings { get; init; }

    /// <summary>
    /// Multipliers for coin rewards, indexed by the player's highest unlocked arena. The last one applies to all later arenas.
    /// </summary>
    [JsonPropertyName("_coinsMultiplyForArena"), MinLength(1)] public required IReadOnlyList<int> CoinsMultiplyForArena { get; init; }

    [JsonPropertyName("_videoClipName")] public required GameVideoId VideoClipName { get; init; }

    /// <summary>
    /// Start and end of the season in one particular year. Use <see cref="GetOccurrence"/> to get the dates in other years.
    /// </summary>
    [JsonIgnore]
    public YearlyDates Dates
    {
        get => field == default ? new(StartBattlePassTime.DateTime, EndBattlePassTime.DateTime) : field;
        private init;
    }

    /// <summary>Start of the season, including the year. Identifies the season in the player's profile.</summary>
    public DateTime StartDate => Dates.Start;

    public DateTime EndDate => Dates.End;

    /// <summary>Localisation key of the season's name, which depends on the month.</summary>
    public string NameKey => $"lbl_season_{StartDate.Month}";

    public bool IsActiveNow => IsActiveAt(TimeManager.Now);

    /// <summary>Number of levels that have their own rewards.</summary>
    public int RewardMapSize => RewardMap.Count;

    /// <summary>Number of levels with their own rewards, plus the number of bonus rewards.</summary>
    public int TotalMapSize => RewardMapSize + BonusPremiumRewards.Count;

    /// <summary>First level that gives the <see cref="FinalReward"/>. All later levels give it, too.</summary>
    public int FinalLevelNum => RewardMapSize + 1;

    public string PurchasePriceString => NumberFormatHelper.Format(PurchaseGemPrice);

    public string PurchasePremiumPriceString => NumberFormatHelper.Format(PurchasePremiumGemPrice);

    /// <summary>Price of the premium pass for players who have the basic pass, formatted for display.</summary>
    public string UpgradePremiumPriceString => NumberFormatHelper.Format(UpgradePremiumGemPrice);

    /// <summary>Price of the premium pass for players who have the basic pass, in gems.</summary>
    public int UpgradePremiumGemPrice => PurchasePremiumGemPrice - PurchaseGemPrice;

    public bool IsActiveAt(DateTime time) => time.IsBetween(StartDate, EndDate);

    /// <summary>
    /// Returns a copy of this season with the dates of its most recent occurrence that started at or before the given time. That occurrence
    /// may already have ended.
    /// </summary>
    public BpSeasonSettings GetOccurrence(DateTime time) => this with { Dates = Dates.GetOccurrence(time) };

    /// <summary>Returns the experience needed to complete the given level.</summary>
    public int GetLevelExp(int level) => level < LevelExp.Count ? LevelExp[level] : FinalLevelExp;

    /// <summary>Returns the rewards of a level.</summary>
    /// <param name="index">Zero-based index of the level: 0 is level 1.</param>
    public BpRewardData GetReward(int index) => RewardMap[index];

    /// <summary>Returns the price of skipping to the next level, in gems.</summary>
    /// <param name="level">The player's current level.</param>
    /// <param name="levelProgress">Progress within the level, from 0 to 1. The more progress, the lower the price.</param>
    public int GetSkipLevelPrice(int level, float levelProgress)
    {
        int price = level < SkipLevelPrices.Count ? SkipLevelPrices[level] : SkipLevelPrices[^1];
        return Math.Max(1, (int)MathF.Round((1 - levelProgress) * price));
    }

    /// <summary>Returns the multiplier for coin rewards in the battle pass.</summary>
    /// <param name="arena">The player's highest unlocked arena.</param>
    public int GetCoinsMultiplyForArena(int arena) => CoinsMultiplyForArena[Math.Min(arena, CoinsMultiplyForArena.Count - 1)];

    /// <summary>Returns the season's outfit set that includes the given reward, or null if there is none.</summary>
    public BpCustomizationSetData? GetCustomizeSetByReward(IRewardItem reward)
    {
        var kind = reward.RewardKind == RewardType.Emoji ? RewardType.Customize : reward.RewardKind;
        return CustomizationSets.FirstOrDefault(set =>
            set.CustomizationItems.Any(item => item.RewardType == kind && item.ItemType == reward.ItemId && item.ItemSubType == reward.Count));
    }

    /// <summary>Returns the extra reward for watching an advert after claiming the given reward, or null if there is none.</summary>
    public IRewardItem? GetExtraReward(IRewardItem reward) => ExtraRewardSettings?.GetExtraReward(reward);

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!Dates.IsValid)
            yield return (nameof(EndBattlePassTime), "the season must end after it starts, and within a year");
        if (LevelExp.Any(static exp => exp < 1)) yield return (nameof(LevelExp), "every level must need experience");
        if (IsIAPPurchase) yield return (nameof(IsIAPPurchase), "no store sells a battle pass");
    }
}

/// <summary>Rewards for a season level. The premium reward requires a battle pass.</summary>
public sealed record BpRewardData(RewardDataSerialized BasicReward, RewardDataSerialized PremiumReward);

/// <summary>A named set of outfit items that a season offers.</summary>
public sealed record BpCustomizationSetData([property: TextKey] string LocalizationKey, IReadOnlyList<RewardDataSerialized> CustomizationItems);

/// <summary>Extra rewards for watching an advert after claiming a reward.</summary>
/// <param name="RewardRates">
/// Types of reward that an advert can increase. <see cref="RewardDataSerialized.ItemSubType"/> is the extra amount, as a percentage of the
/// claimed amount.
/// </param>
public sealed record BpExtraRewardSettings([property: JsonPropertyName("_rewardRates")] IReadOnlyList<RewardDataSerialized> RewardRates)
{
    /// <summary>Returns the extra reward for the claimed reward, or null if an advert can't increase it.</summary>
    public IRewardItem? GetExtraReward(IRewardItem reward)
    {
        var rate = RewardRates.FirstOrDefault(rate => rate.RewardType == reward.RewardKind && rate.ItemType == reward.ItemId);
        if (rate == default || rate.ToRewardData() is not { } extra) return null;
        extra.SetCount(Math.Max(1, (int)MathF.Round(reward.Count * rate.ItemSubType / 100f)));
        return extra;
    }
}
