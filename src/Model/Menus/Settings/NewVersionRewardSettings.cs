using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Menus;

/// <summary>Settings for the gift that players receive after updating the game.</summary>
public sealed record NewVersionRewardSettings : SettingsRecord
{
    /// <summary>Whether there is a gift for the current version.</summary>
    [JsonPropertyName("_IsRewardPopup")] public required bool IsRewardPopup { get; init; }

    [JsonPropertyName("_Rewards")] public required IReadOnlyList<NewVersionReward> Rewards { get; init; }
}

public enum NewVersionRewardKind
{
    Coins = 0,
    Gems = 1,
    Keys = 2,
    Dust = 3,
}

public readonly record struct NewVersionReward(NewVersionRewardKind Type, [property: Range(1, 100000)] int Amount);
