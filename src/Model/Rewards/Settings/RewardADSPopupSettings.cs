using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>Small rewards in the menu: one for nothing, the others for an advert.</summary>
public sealed record RewardADSPopupSettings : SettingsRecord
{
    [Range(1, 1000)] public required int HourResetADSReward { get; init; }
    [Range(1, 1000)] public required int HourResetFreeReward { get; init; }

    /// <summary>By the highest open arena, as all that follow.</summary>
    [JsonPropertyName("_ResourceMultipler")] public required IReadOnlyList<float> ResourceMultiplier { get; init; }

    [JsonPropertyName("_CoinsMultipler")] public required IReadOnlyList<float> CoinsMultiplier { get; init; }
    [JsonPropertyName("_GemsMultipler")] public required IReadOnlyList<float> GemsMultiplier { get; init; }
    [JsonPropertyName("_ChestMultipler")] public required IReadOnlyList<float> ChestMultiplier { get; init; }
    [JsonPropertyName("_GiftMultipler")] public required IReadOnlyList<float> GiftMultiplier { get; init; }
    [JsonPropertyName("_FreeRewardMultipler")] public required IReadOnlyList<float> FreeRewardMultiplier { get; init; }
    [JsonPropertyName("_rewardList")] public required IReadOnlyList<RewardADS> RewardList { get; init; }
    [JsonPropertyName("_FreeReward")] public required RewardADS FreeReward { get; init; }

    /// <summary>What the next one for nothing holds. It is always a resource.</summary>
    public (string Name, int Amount) GetFreeReward() => ($"{FreeReward.TypeResource}", Grow(FreeReward, FreeRewardMultiplier));

    /// <summary>What there is for an advert.</summary>
    public (string Name, int Amount) GetAdReward(int index) => RewardList[index] switch
    {
        { GiftName: not "" } gift => (gift.GiftName, Grow(gift, GiftMultiplier)),
        { ChestName: not "" } chest => (chest.ChestName, Grow(chest, ChestMultiplier)),
        var resource => ($"{resource.TypeResource}", Grow(resource, resource.TypeResource switch
        {
            ResourceType.Gems => GemsMultiplier,
            ResourceType.Coins => CoinsMultiplier,
            _ => ResourceMultiplier,
        })),
    };

    private static int Grow(RewardADS reward, IReadOnlyList<float> multipliers) => (int)(multipliers[ProfileManager.Profile.OpenedArenas.Max() - 1] * reward.Amount);
}

/// <param name="GiftName">Empty if it is no gift.</param>
/// <param name="ChestName">Empty if it is no chest.</param>
public sealed record RewardADS(
    [property: JsonPropertyName("typeResource")] ResourceType TypeResource, [property: JsonPropertyName("giftName")] string GiftName,
    [property: JsonPropertyName("chestName")] string ChestName, [property: JsonPropertyName("amount")] int Amount);
