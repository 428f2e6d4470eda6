using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Rewards;

public sealed record GiftSettings : RewardSettings
{
    /// <summary>Materials that are spread over the cards.</summary>
    [JsonPropertyName("_BaseResourceNumber"), Range(0, 100000)] public required int BaseResourceNumber { get; init; }

    /// <summary>Minutes until it can be opened.</summary>
    [JsonPropertyName("_Timer"), Range(0.0, 100000.0)] public required float Timer { get; init; }

    [JsonPropertyName("_RaritySetting")] public required IReadOnlyDictionary<RarityType, GiftSettingData> RaritySetting { get; init; }

    /// <summary>So many gifts share the amounts below.</summary>
    [JsonPropertyName("_StackSize"), Range(1, 100)] public required int StackSize { get; init; }

    public required IReadOnlyDictionary<RarityType, int> StackResourceValues { get; init; }

    /// <summary>More cards, by the arena in which it was won; so are the next two.</summary>
    [JsonPropertyName("_ArenaCardBonus")] public required IReadOnlyList<int> ArenaCardBonus { get; init; }

    [JsonPropertyName("_ArenaCoinsBonus")] public required IReadOnlyList<CoinsValueBonus> ArenaCoinsBonus { get; init; }

    [JsonPropertyName("_ArenaResourceBonus")] public required IReadOnlyList<int> ArenaResourceBonus { get; init; }

    /// <summary>The card for an advert; so are the next two.</summary>
    public required IReadOnlyDictionary<RarityType, ValueData> MinMaxCountResource { get; init; }

    [JsonPropertyName("_CountCardADS")] public required IReadOnlyDictionary<RarityType, int> CountCardADS { get; init; }
    [JsonPropertyName("_NumbeResourcesCardADS")] public required IReadOnlyDictionary<RarityType, int> NumberResourcesCardADS { get; init; }

    /// <summary>Draws the cards of one gift. The player's luck changes with it, so draw only what is booked right after.</summary>
    /// <param name="arena">In which it was won; the highest open one for a gift that was not won.</param>
    public GiftResourceData[] GetReward(ProfileData profile, int arena) => new GiftDraw(this, profile, arena).Draw();

    /// <summary>What surely lies beside the cards.</summary>
    public GiftResourceData[] GetGuaranteedControlledResources() =>
        [.. from rule in RaritySetting from extra in rule.Value.ControlledResource where extra.Value.IsGuaranteed select GiftResourceData.Of(extra.Key, rule.Key, extra.Value.Value)];

    /// <summary>All that come in the first arena: those on the cards, and what surely lies beside.</summary>
    public int CountMaterials()
    {
        var currency = SettingsProvider.GetResourceSettings().Currency;
        return BaseResourceNumber + GetGuaranteedControlledResources().Where(extra => !currency.Contains(extra.Type)).Sum(static extra => extra.Value);
    }

    /// <summary>There is a chance of some.</summary>
    public bool MayHold(ResourceType what) => RaritySetting.Values.Any(rule => rule.ControlledResource.TryGetValue(what, out var extra) && extra.Chance > 0);

    /// <summary>The player can use some material of this rarity; else coins take its place.</summary>
    public static bool IsWanted(RarityType rarity) => SettingsProvider.GetResourceSettings().GetResourcesByRarity()[rarity].Exists(Upgrade.IsWanted);

    /// <summary>Coins take the place of some materials.</summary>
    public bool HasCoinsInstead() => !RaritySetting.Keys.All(IsWanted);

    /// <summary>Materials that a higher arena adds.</summary>
    public int GetArenaResourceBonus(int arena) => OfArena(ArenaResourceBonus, arena);

    /// <summary>The player can still have a further card for an advert.</summary>
    public bool IsAdCardAvailable() =>
        CountCardADS.Count > 0 && NumberResourcesCardADS.Count > 0 && MinMaxCountResource.Count > 0 && ProfileManager.Profile.CurGiftRewardedVideoCountCardADS > 0;

    public GiftResourceData? GetAdCard(ProfileData profile)
    {
        if (!IsAdCardAvailable()) return null;
        var rarity = ProfileManager.TakeAdCardRarity(CountCardADS);
        int amount = GiftResValueStack.Take(
            profile.GiftResPregeneratedStackForADS, NameLabel, rarity, CountCardADS[rarity], NumberResourcesCardADS[rarity], MinMaxCountResource[rarity]);
        return GiftResourceData.Of(GiftDraw.GetRandomResourceType(rarity), rarity, amount);
    }

    /// <summary>A duel with a friend is in no arena; that counts as the first.</summary>
    internal static T OfArena<T>(IReadOnlyList<T> values, int arena) => values[Math.Clamp(arena, 1, values.Count - 1)];
}

public sealed record GiftSettingData : RewardSettingData
{
    /// <summary>Cards that always come.</summary>
    [Range(0, 100)] public required int ResourceCard { get; init; }

    /// <summary>Materials on a card.</summary>
    public required ValueData MinMax { get; init; }

    public required IReadOnlyDictionary<ResourceType, ResourceControlledSetting> ControlledResource { get; init; }
}

public readonly record struct ValueData(int Min, int Max);

/// <param name="ExtraCoins">By rarity.</param>
public sealed record CoinsValueBonus(IReadOnlyList<int> ExtraCoins);
