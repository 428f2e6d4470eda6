using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>
/// Settings of the presents on the home page. The free present needs no advert, and the others cost one advert each.
/// </summary>
public sealed record RewardADSPopupSettings : SettingsRecord
{
    /// <summary>
    /// Time until all presents for watching adverts become available again, in hours. Measured from when the player takes the first one.
    /// </summary>
    [Range(1, 1000)] public required int HourResetADSReward { get; init; }

    /// <summary>Time until the free present becomes available again after the player has taken it, in hours.</summary>
    [Range(1, 1000)] public required int HourResetFreeReward { get; init; }

    /// <summary>
    /// Multipliers for resources received for watching adverts, except coins and gems, one per arena. The player's highest unlocked arena
    /// applies.
    /// </summary>
    [JsonPropertyName("_ResourceMultipler")] public required IReadOnlyList<float> ResourceMultiplier { get; init; }

    /// <summary>Multipliers for coins received for watching adverts, one per arena. The player's highest unlocked arena applies.</summary>
    [JsonPropertyName("_CoinsMultipler")] public required IReadOnlyList<float> CoinsMultiplier { get; init; }

    /// <summary>Multipliers for gems received for watching adverts, one per arena. The player's highest unlocked arena applies.</summary>
    [JsonPropertyName("_GemsMultipler")] public required IReadOnlyList<float> GemsMultiplier { get; init; }

    /// <summary>Multipliers for chests received for watching adverts, one per arena. The player's highest unlocked arena applies.</summary>
    [JsonPropertyName("_ChestMultipler")] public required IReadOnlyList<float> ChestMultiplier { get; init; }

    /// <summary>Multipliers for gifts received for watching adverts, one per arena. The player's highest unlocked arena applies.</summary>
    [JsonPropertyName("_GiftMultipler")] public required IReadOnlyList<float> GiftMultiplier { get; init; }

    /// <summary>Multipliers for the free present, one per arena. The player's highest unlocked arena applies.</summary>
    [JsonPropertyName("_FreeRewardMultipler")] public required IReadOnlyList<float> FreeRewardMultiplier { get; init; }

    /// <summary>Presents for watching adverts, in the order in which the player gets them.</summary>
    [JsonPropertyName("_rewardList")] public required IReadOnlyList<RewardADS> RewardList { get; init; }

    /// <summary>The present that needs no advert. Always a resource.</summary>
    [JsonPropertyName("_FreeReward")] public required RewardADS FreeReward { get; init; }

    /// <summary>Returns the resource and amount of the next free present.</summary>
    public (string Name, int Amount) GetFreeReward() => ($"{FreeReward.TypeResource}", Multiply(FreeReward, FreeRewardMultiplier));

    /// <summary>Returns a present for watching an advert: its gift, chest or resource type, and its amount.</summary>
    /// <param name="index">Index of the present in <see cref="RewardList"/>.</param>
    public (string Name, int Amount) GetAdReward(int index) => RewardList[index] switch
    {
        { GiftName: not "" } gift => (gift.GiftName, Multiply(gift, GiftMultiplier)),
        { ChestName: not "" } chest => (chest.ChestName, Multiply(chest, ChestMultiplier)),
        var resource => ($"{resource.TypeResource}", Multiply(resource, resource.TypeResource switch
        {
            ResourceType.Gems => GemsMultiplier,
            ResourceType.Coins => CoinsMultiplier,
            _ => ResourceMultiplier,
        })),
    };

    /// <summary>Multiplies a present's base amount by the multiplier for the player's highest unlocked arena.</summary>
    private static int Multiply(RewardADS reward, IReadOnlyList<float> multipliers) =>
        (int)(multipliers[ProfileManager.Profile.OpenedArenas.Max() - 1] * reward.Amount);
}

/// <summary>A present on the home page: a gift, a chest or a resource.</summary>
/// <param name="TypeResource">The resource, if the present is neither a gift nor a chest.</param>
/// <param name="GiftName">Name of the gift type, or empty if the present isn't a gift.</param>
/// <param name="ChestName">Name of the chest type, or empty if the present isn't a chest.</param>
/// <param name="Amount">Base amount, before the multiplier for the player's highest unlocked arena.</param>
public sealed record RewardADS(
    [property: JsonPropertyName("typeResource")] ResourceType TypeResource, [property: JsonPropertyName("giftName")] string GiftName,
    [property: JsonPropertyName("chestName")] string ChestName, [property: JsonPropertyName("amount")] int Amount);
