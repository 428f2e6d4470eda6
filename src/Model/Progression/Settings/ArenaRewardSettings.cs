using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Profile;

namespace Kelthorn.Progression;

public record ArenaRewardSettings : SettingsRecord
{
    [JsonPropertyName("_CoinsReward"), Range(0, 1000000)] public required int CoinsReward { get; init; }

    /// <summary>Part of the coins that an advert brings after a battle was won.</summary>
    [JsonPropertyName("_ExtraRewardsButtonWinRewardPercentage"), Range(0.0, 1.0)]
    public required float ExtraRewardsButtonWinRewardPercentage { get; init; }

    [JsonPropertyName("_ExtraRewardsButtonLoseRewardPercentage"), Range(0.0, 1.0)]
    public required float ExtraRewardsButtonLoseRewardPercentage { get; init; }

    [JsonPropertyName("_GemsReward"), Range(0, 10000)] public required int GemsReward { get; init; }
    [JsonPropertyName("_ExpWinReward"), Range(0, 100000)] public required int ExpWinReward { get; init; }
    [JsonPropertyName("_ExpLoseReward"), Range(0, 100000)] public required int ExpLoseReward { get; init; }

    /// <summary>What it costs to enter.</summary>
    [JsonPropertyName("_CoinsEntry"), Range(0, 1000000)] public required int CoinsEntry { get; init; }

    /// <summary>Weaker players are warned.</summary>
    [JsonPropertyName("_RecommendedStrength")] public required int RecommendedStrength { get; init; }

    [JsonPropertyName("_battlePassExpReward")] public required int BpExpReward { get; init; }

    /// <summary>Whose picture the arena bears. Who fights there does so in this world, if both players have opened it.</summary>
    [JsonPropertyName("_World")] public required World World { get; init; }

    [JsonPropertyName("_IconSprite"), SpriteName] public required string IconSprite { get; init; }
    [JsonPropertyName("_ArenaName"), TextKey] public required string ArenaName { get; init; }

    /// <summary>The coins that an advert brings after a battle.</summary>
    public int GetExtraReward(bool isWon) => (int)Math.Round((isWon ? ExtraRewardsButtonWinRewardPercentage : ExtraRewardsButtonLoseRewardPercentage) * (double)CoinsReward);

    /// <summary>What a battle brings this player: his flag adds to it. Until the tutorial is over nobody learns from a defeat.</summary>
    public int GetExpReward(bool isWon)
    {
        int plain = isWon ? ExpWinReward : ProfileManager.IsTutorialCompleted ? ExpLoseReward : 0;
        return (int)MathF.Round(ProfileManager.Profile.FlagExpBonus * plain);
    }
}
