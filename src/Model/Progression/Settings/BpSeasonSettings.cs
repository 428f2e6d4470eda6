using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>A season of the battle pass: its dates, its levels, and what they bring.</summary>
public sealed record BpSeasonSettings : SettingsRecord, IValidatable
{
    [JsonPropertyName("_startBattlePassTime")] public required SerializedDateTime StartBattlePassTime { get; init; }
    [JsonPropertyName("_endBattlePassTime")] public required SerializedDateTime EndBattlePassTime { get; init; }

    /// <summary>Experience that ends a level, by its number. Levels begin at 1.</summary>
    [JsonPropertyName("_levelExp"), MinLength(1)] public required IReadOnlyList<int> LevelExp { get; init; }

    /// <summary>For all levels behind the list.</summary>
    [JsonPropertyName("_finalLevelExp"), Range(1, 100000)] public required int FinalLevelExp { get; init; }

    /// <summary>From level 1 on.</summary>
    [JsonPropertyName("_rewardMap"), MinLength(1)] public required IReadOnlyList<BpRewardData> RewardMap { get; init; }

    /// <summary>For owners of the premium pass, at once.</summary>
    [JsonPropertyName("_bonusPremiumRewards")] public required IReadOnlyList<RewardDataSerialized> BonusPremiumRewards { get; init; }

    /// <summary>For each level behind the map.</summary>
    [JsonPropertyName("_finalReward")] public required RewardDataSerialized FinalReward { get; init; }

    [JsonPropertyName("_customizationSets")] public required IReadOnlyList<BpCustomizationSetData> CustomizationSets { get; init; }
    [JsonPropertyName("_headerPanel"), TemplateName] public required string HeaderPanel { get; init; }
    [JsonPropertyName("_purchaseVisualObject"), TemplateName] public required string PurchaseVisualObject { get; init; }

    /// <summary>Sold for money by the lots below, else for gems.</summary>
    [JsonPropertyName("_isIAPPurchase")] public required bool IsIAPPurchase { get; init; }

    [JsonPropertyName("_baseLots")] public required IReadOnlyList<string> BaseLots { get; init; }
    [JsonPropertyName("_premiumLots")] public required IReadOnlyList<string> PremiumLots { get; init; }
    [JsonPropertyName("_upgradeLots")] public required IReadOnlyList<string> UpgradeLots { get; init; }
    [JsonPropertyName("_purchaseGemPrice"), Range(0, 100000)] public required int PurchaseGemPrice { get; init; }
    [JsonPropertyName("_purchasePremiumGemPrice"), Range(0, 100000)] public required int PurchasePremiumGemPrice { get; init; }

    /// <summary>Levels that the premium pass adds.</summary>
    [JsonPropertyName("_skipLevelsPremium"), Range(0, 100)] public required int SkipLevelsPremium { get; init; }

    /// <summary>Gems, by level; the last for all behind it.</summary>
    [JsonPropertyName("_skipLevelPrices"), MinLength(1)] public required IReadOnlyList<int> SkipLevelPrices { get; init; }

    [JsonPropertyName("_limitTokenBP"), Range(1, 1000)] public required int LimitTokenBp { get; init; }

    /// <summary>In one purchase.</summary>
    [JsonPropertyName("_numberTokensReceive"), Range(1, 1000)] public required int NumberTokensReceive { get; init; }

    /// <summary>Gems for one purchase.</summary>
    [JsonPropertyName("_priceToken"), Range(0, 10000)] public required int PriceToken { get; init; }

    /// <summary>In the time below.</summary>
    [JsonPropertyName("_limitPurchasesTokens"), Range(0, 1000)] public required int LimitPurchasesTokens { get; init; }

    [JsonPropertyName("_tokenRecoveryTime")] public required SerializedTimeSpan TokenRecoveryTime { get; init; }
    [JsonPropertyName("_resetTimePurchasesTokens")] public required SerializedTimeSpan ResetTimePurchasesTokens { get; init; }
    [JsonPropertyName("_extraRewardSettings")] public BpExtraRewardSettings? ExtraRewardSettings { get; init; }

    /// <summary>By the highest open arena; the last for all behind it.</summary>
    [JsonPropertyName("_coinsMultiplyForArena"), MinLength(1)] public required IReadOnlyList<int> CoinsMultiplyForArena { get; init; }

    [JsonPropertyName("_videoClipName")] public required GameVideoId VideoClipName { get; init; }

    /// <summary>Of this run; the file has the first.</summary>
    [JsonIgnore] public YearlyDates Dates { get => field == default ? new(StartBattlePassTime.DateTime, EndBattlePassTime.DateTime) : field; private init; }

    /// <summary>Tells this run from those of other years.</summary>
    public DateTime StartDate => Dates.Start;

    public DateTime EndDate => Dates.End;

    /// <summary>The key of its name: each month has one.</summary>
    public string NameKey => $"lbl_season_{StartDate.Month}";

    public bool IsActiveNow => IsActiveAt(TimeManager.Now);

    /// <summary>Levels that have rewards of their own.</summary>
    public int RewardMapSize => RewardMap.Count;

    public int TotalMapSize => RewardMapSize + BonusPremiumRewards.Count;

    /// <summary>From here on each level brings <see cref="FinalReward"/>.</summary>
    public int FinalLevelNum => RewardMapSize + 1;

    public string PurchasePriceString => NumberFormatHelper.Format(PurchaseGemPrice);

    public string PurchasePremiumPriceString => NumberFormatHelper.Format(PurchasePremiumGemPrice);

    /// <summary>For who has the basic pass.</summary>
    public string UpgradePremiumPriceString => NumberFormatHelper.Format(UpgradePremiumGemPrice);

    public int UpgradePremiumGemPrice => PurchasePremiumGemPrice - PurchaseGemPrice;

    public bool IsActiveAt(DateTime time) => time.IsBetween(StartDate, EndDate);

    /// <summary>The run that began last before that time.</summary>
    public BpSeasonSettings At(DateTime time) => this with { Dates = Dates.At(time) };

    /// <summary>What ends the level.</summary>
    public int GetLevelExp(int level) => level < LevelExp.Count ? LevelExp[level] : FinalLevelExp;

    /// <param name="index">From 0: the level before it.</param>
    public BpRewardData GetReward(int index) => RewardMap[index];

    /// <summary>Gems to end a level at once.</summary>
    /// <param name="levelProgress">The part of it that is earned already.</param>
    public int GetSkipLevelPrice(int level, float levelProgress)
    {
        int price = level < SkipLevelPrices.Count ? SkipLevelPrices[level] : SkipLevelPrices[^1];
        return Math.Max(1, (int)MathF.Round((1 - levelProgress) * price));
    }

    public int GetCoinsMultiplyForArena(int arena) => CoinsMultiplyForArena[Math.Min(arena, CoinsMultiplyForArena.Count - 1)];

    /// <summary>The set that an item belongs to.</summary>
    public BpCustomizationSetData? GetCustomizeSetByReward(IRewardItem reward)
    {
        var kind = reward.RewardKind == RewardType.Emoji ? RewardType.Customize : reward.RewardKind;
        return CustomizationSets.FirstOrDefault(set =>
            set.CustomizationItems.Any(item => item.RewardType == kind && item.ItemType == reward.ItemId && item.ItemSubType == reward.Count));
    }

    /// <summary>What an advert adds to a reward; null if nothing.</summary>
    public IRewardItem? GetExtraReward(IRewardItem reward) => ExtraRewardSettings?.GetExtraReward(reward);

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!Dates.IsPossible) yield return (nameof(EndBattlePassTime), "the season ends before it starts, or after a year");
        if (LevelExp.Any(static exp => exp < 1)) yield return (nameof(LevelExp), "a level must need experience");
        if (IsIAPPurchase) yield return (nameof(IsIAPPurchase), "there is no store that sells a season");
    }
}

public sealed record BpRewardData(RewardDataSerialized BasicReward, RewardDataSerialized PremiumReward);

public sealed record BpCustomizationSetData([property: TextKey] string LocalizationKey, IReadOnlyList<RewardDataSerialized> CustomizationItems);

/// <summary>More of a claimed reward for an advert.</summary>
/// <param name="RewardRates">The sub type is the part in percent.</param>
public sealed record BpExtraRewardSettings([property: JsonPropertyName("_rewardRates")] IReadOnlyList<RewardDataSerialized> RewardRates)
{
    public IRewardItem? GetExtraReward(IRewardItem reward)
    {
        var rate = RewardRates.FirstOrDefault(rate => rate.RewardType == reward.RewardKind && rate.ItemType == reward.ItemId);
        if (rate == default || rate.ToRewardData() is not { } extra) return null;
        extra.SetCount(Math.Max(1, (int)MathF.Round(reward.Count * rate.ItemSubType / 100f)));
        return extra;
    }
}
