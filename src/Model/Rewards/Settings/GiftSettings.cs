using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Rewards;

public sealed record GiftSettings : RewardSettings
{
    /// <summary>Total number of upgrade materials in the gift, excluding the arena bonus and extra cards.</summary>
    [JsonPropertyName("_BaseResourceNumber"), Range(0, 100000)] public required int BaseResourceNumber { get; init; }

    /// <summary>Time until the gift can be opened after the player has started its timer, in minutes.</summary>
    [JsonPropertyName("_Timer"), Range(0.0, 100000.0)] public required float Timer { get; init; }

    [JsonPropertyName("_RaritySetting")] public required IReadOnlyDictionary<RarityType, GiftSettingData> RaritySetting { get; init; }

    /// <summary>
    /// Number of cards of the same rarity whose amounts are picked together, so they add up to <see cref="StackResourceValues"/>.
    /// </summary>
    [JsonPropertyName("_StackSize"), Range(1, 100)] public required int StackSize { get; init; }

    /// <summary>
    /// Total number of upgrade materials on <see cref="StackSize"/> cards of the same rarity, by rarity. These cards can be spread over
    /// several gifts. If the total is 0, the amount on each card is random.
    /// </summary>
    public required IReadOnlyDictionary<RarityType, int> StackResourceValues { get; init; }

    /// <summary>Number of additional cards, indexed by the arena in which the gift was won. 1 is the first arena.</summary>
    [JsonPropertyName("_ArenaCardBonus")] public required IReadOnlyList<int> ArenaCardBonus { get; init; }

    /// <summary>Additional coins, indexed by the arena in which the gift was won. 1 is the first arena.</summary>
    [JsonPropertyName("_ArenaCoinsBonus")] public required IReadOnlyList<CoinsValueBonus> ArenaCoinsBonus { get; init; }

    /// <summary>Number of additional upgrade materials, indexed by the arena in which the gift was won. 1 is the first arena.</summary>
    [JsonPropertyName("_ArenaResourceBonus")] public required IReadOnlyList<int> ArenaResourceBonus { get; init; }

    /// <summary>Minimum and maximum number of upgrade materials on an additional card for watching an advert, by rarity.</summary>
    public required IReadOnlyDictionary<RarityType, ValueData> MinMaxCountResource { get; init; }

    /// <summary>
    /// Number of cards of each rarity in the shuffled deck of additional cards for watching adverts. An empty deck is refilled.
    /// </summary>
    [JsonPropertyName("_CountCardADS")] public required IReadOnlyDictionary<RarityType, int> CountCardADS { get; init; }

    /// <summary>
    /// Total number of upgrade materials on the cards of each rarity in a full deck. <see cref="CountCardADS"/> defines the deck.
    /// </summary>
    [JsonPropertyName("_NumbeResourcesCardADS")] public required IReadOnlyDictionary<RarityType, int> NumberResourcesCardADS { get; init; }

    /// <summary>Picks random cards for one gift. This also changes the player's pity timers, so grant the cards immediately.</summary>
    /// <param name="profile">Profile with the pity timers.</param>
    /// <param name="arena">Arena in which the gift was won, numbered from 1. For other gifts, pass the highest unlocked arena.</param>
    public GiftResourceData[] GetReward(ProfileData profile, int arena) => new GiftDraw(this, profile, arena).Draw();

    /// <summary>Returns the gift's guaranteed extra cards, such as gems.</summary>
    public GiftResourceData[] GetGuaranteedControlledResources() =>
        [.. from rule in RaritySetting
            from extra in rule.Value.ControlledResource
            where extra.Value.IsGuaranteed
            select GiftResourceData.Create(extra.Key, rule.Key, extra.Value.Value)];

    /// <summary>Returns the number of upgrade materials in the gift, including guaranteed extra cards but not the arena bonus.</summary>
    public int CountMaterials()
    {
        var currency = SettingsProvider.GetResourceSettings().Currency;
        return BaseResourceNumber + GetGuaranteedControlledResources().Where(extra => !currency.Contains(extra.Type)).Sum(static extra => extra.Value);
    }

    /// <summary>Whether the gift can contain an extra card with the given resource.</summary>
    public bool CanContain(ResourceType resource) =>
        RaritySetting.Values.Any(rule => rule.ControlledResource.TryGetValue(resource, out var extra) && extra.Chance > 0);

    /// <summary>
    /// Whether the player can use at least one upgrade material of the given rarity. Otherwise, gifts contain coins instead.
    /// </summary>
    public static bool HasUsefulMaterial(RarityType rarity) => SettingsProvider.GetResourceSettings().GetResourcesByRarity()[rarity].Exists(Upgrade.IsUsable);

    /// <summary>Whether the gift contains coins in place of upgrade materials that the player can't use.</summary>
    public bool ReplacesMaterialsWithCoins() => !RaritySetting.Keys.All(HasUsefulMaterial);

    /// <summary>Returns the number of additional upgrade materials in a gift won in the given arena.</summary>
    public int GetArenaResourceBonus(int arena) => GetForArena(ArenaResourceBonus, arena);

    /// <summary>Whether the player can get an additional card for watching an advert.</summary>
    public bool IsAdCardAvailable() =>
        CountCardADS.Count > 0 && NumberResourcesCardADS.Count > 0 && MinMaxCountResource.Count > 0
        && ProfileManager.Profile.CurGiftRewardedVideoCountCardADS > 0;

    /// <summary>Picks a random additional card for watching an advert. Returns null if none is available.</summary>
    public GiftResourceData? GetAdCard(ProfileData profile)
    {
        if (!IsAdCardAvailable()) return null;
        var rarity = ProfileManager.TakeAdCardRarity(CountCardADS);
        int amount = GiftResValueStack.Take(
            profile.GiftResPregeneratedStackForADS, NameLabel, rarity, CountCardADS[rarity], NumberResourcesCardADS[rarity], MinMaxCountResource[rarity]);
        return GiftResourceData.Create(GiftDraw.GetRandomResourceType(rarity), rarity, amount);
    }

    /// <summary>
    /// Returns the list entry for the given arena. Duels with friends don't take place in an arena and use the entry for the first one.
    /// </summary>
    internal static T GetForArena<T>(IReadOnlyList<T> values, int arena) => values[Math.Clamp(arena, 1, values.Count - 1)];
}

/// <summary>Rules for the cards of one rarity in a gift.</summary>
public sealed record GiftSettingData : RewardSettingData
{
    /// <summary>Number of guaranteed cards of this rarity.</summary>
    [Range(0, 100)] public required int ResourceCard { get; init; }

    /// <summary>Minimum and maximum number of upgrade materials on a card.</summary>
    public required ValueData MinMax { get; init; }

    /// <summary>Possible extra cards, by resource. Each value is the amount of that resource.</summary>
    public required IReadOnlyDictionary<ResourceType, ResourceControlledSetting> ControlledResource { get; init; }
}

public readonly record struct ValueData(int Min, int Max);

/// <summary>Additional coins in gifts won in a particular arena.</summary>
/// <param name="ExtraCoins">Additional coins on a coin card, indexed by the card's <see cref="RarityType"/>.</param>
public sealed record CoinsValueBonus(IReadOnlyList<int> ExtraCoins);
