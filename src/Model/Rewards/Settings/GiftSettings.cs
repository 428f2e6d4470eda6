using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Rewards;

public sealed record GiftSettings : RewardSettings
{
    /// <summary>Total number of upgrade materials in the gift, without the arena bonus and extra cards.</summary>
    [JsonPropertyName("_BaseResourceNumber"), Range(0, 100000)] public required int BaseResourceNumber { get; init; }

    /// <summary>Time until the player can open the gift, in minutes.</summary>
    [JsonPropertyName("_Timer"), Range(0.0, 100000.0)] public required float Timer { get; init; }

    [JsonPropertyName("_RaritySetting")] public required IReadOnlyDictionary<RarityType, GiftSettingData> RaritySetting { get; init; }

    /// <summary>
    /// Number of cards of the same rarity that form a series. <see cref="StackResourceValues"/> sets the total for each series.
    /// </summary>
    [JsonPropertyName("_StackSize"), Range(1, 100)] public required int StackSize { get; init; }

    /// <summary>
    /// Total number of materials on a series of <see cref="StackSize"/> cards, by rarity. A series can extend over several gifts. If the
    /// total is 0, the amount on each card is random.
    /// </summary>
    public required IReadOnlyDictionary<RarityType, int> StackResourceValues { get; init; }

    /// <summary>Number of additional cards, indexed by the arena in which the gift was won.</summary>
    [JsonPropertyName("_ArenaCardBonus")] public required IReadOnlyList<int> ArenaCardBonus { get; init; }

    /// <summary>Additional coins, indexed by the arena in which the gift was won.</summary>
    [JsonPropertyName("_ArenaCoinsBonus")] public required IReadOnlyList<CoinsValueBonus> ArenaCoinsBonus { get; init; }

    /// <summary>Number of additional materials, indexed by the arena in which the gift was won.</summary>
    [JsonPropertyName("_ArenaResourceBonus")] public required IReadOnlyList<int> ArenaResourceBonus { get; init; }

    /// <summary>Smallest and largest number of materials on a card that the player gets for watching an advert, by rarity.</summary>
    public required IReadOnlyDictionary<RarityType, ValueData> MinMaxCountResource { get; init; }

    /// <summary>Number of cards of each rarity in a series of advert rewards. The cards come in random order.</summary>
    [JsonPropertyName("_CountCardADS")] public required IReadOnlyDictionary<RarityType, int> CountCardADS { get; init; }

    /// <summary>Total number of materials on the cards of each rarity in a series of advert rewards.</summary>
    [JsonPropertyName("_NumbeResourcesCardADS")] public required IReadOnlyDictionary<RarityType, int> NumberResourcesCardADS { get; init; }

    /// <summary>Draws the cards of one gift. This changes the player's pity timers, so grant the cards immediately.</summary>
    /// <param name="profile">Profile with the pity timers.</param>
    /// <param name="arena">Number of the arena in which the gift was won. For other gifts, pass the highest open arena.</param>
    public GiftResourceData[] GetReward(ProfileData profile, int arena) => new GiftDraw(this, profile, arena).Draw();

    /// <summary>Returns the guaranteed extra cards.</summary>
    public GiftResourceData[] GetGuaranteedControlledResources() =>
        [.. from rule in RaritySetting
            from extra in rule.Value.ControlledResource
            where extra.Value.IsGuaranteed
            select GiftResourceData.Create(extra.Key, rule.Key, extra.Value.Value)];

    /// <summary>Returns the number of materials in the gift, including guaranteed extra cards but not the arena bonus.</summary>
    public int CountMaterials()
    {
        var currency = SettingsProvider.GetResourceSettings().Currency;
        return BaseResourceNumber + GetGuaranteedControlledResources().Where(extra => !currency.Contains(extra.Type)).Sum(static extra => extra.Value);
    }

    /// <summary>Whether the gift can contain an extra card with the given resource.</summary>
    public bool CanContain(ResourceType resource) => RaritySetting.Values.Any(rule => rule.ControlledResource.TryGetValue(resource, out var extra) && extra.Chance > 0);

    /// <summary>Whether the player can use at least one material of a rarity. Otherwise, gifts contain coins instead.</summary>
    public static bool HasUsefulMaterial(RarityType rarity) => SettingsProvider.GetResourceSettings().GetResourcesByRarity()[rarity].Exists(Upgrade.IsUsable);

    /// <summary>Whether the gift contains coins in place of materials that the player can't use.</summary>
    public bool ReplacesMaterialsWithCoins() => !RaritySetting.Keys.All(HasUsefulMaterial);

    /// <summary>Returns the number of additional materials for the arena in which a gift was won.</summary>
    public int GetArenaResourceBonus(int arena) => GetForArena(ArenaResourceBonus, arena);

    /// <summary>Whether the player can get an additional card for watching an advert.</summary>
    public bool IsAdCardAvailable() =>
        CountCardADS.Count > 0 && NumberResourcesCardADS.Count > 0 && MinMaxCountResource.Count > 0
        && ProfileManager.Profile.CurGiftRewardedVideoCountCardADS > 0;

    /// <summary>Draws an additional card for watching an advert. Returns null if none is available.</summary>
    public GiftResourceData? GetAdCard(ProfileData profile)
    {
        if (!IsAdCardAvailable()) return null;
        var rarity = ProfileManager.TakeAdCardRarity(CountCardADS);
        int amount = GiftResValueStack.Take(
            profile.GiftResPregeneratedStackForADS, NameLabel, rarity, CountCardADS[rarity], NumberResourcesCardADS[rarity], MinMaxCountResource[rarity]);
        return GiftResourceData.Create(GiftDraw.GetRandomResourceType(rarity), rarity, amount);
    }

    /// <summary>
    /// Returns the list entry for an arena. Duels with friends don't take place in an arena and use the entry for the first one.
    /// </summary>
    internal static T GetForArena<T>(IReadOnlyList<T> values, int arena) => values[Math.Clamp(arena, 1, values.Count - 1)];
}

/// <summary>Rules for the cards of one rarity in a gift.</summary>
public sealed record GiftSettingData : RewardSettingData
{
    /// <summary>Number of cards of this rarity that are always included.</summary>
    [Range(0, 100)] public required int ResourceCard { get; init; }

    /// <summary>Smallest and largest number of materials on a card.</summary>
    public required ValueData MinMax { get; init; }

    /// <summary>Extra cards that the gift can contain, by resource. Their value is the amount.</summary>
    public required IReadOnlyDictionary<ResourceType, ResourceControlledSetting> ControlledResource { get; init; }
}

public readonly record struct ValueData(int Min, int Max);

/// <summary>Additional coins in gifts from one arena.</summary>
/// <param name="ExtraCoins">Additional coins, indexed by <see cref="RarityType"/>.</param>
public sealed record CoinsValueBonus(IReadOnlyList<int> ExtraCoins);
