using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Profile;

namespace Kelthorn.Progression;

/// <summary>Settings of an arena, including its entry price, battle rewards and world.</summary>
public record ArenaRewardSettings : SettingsRecord
{
    [JsonPropertyName("_CoinsReward"), Range(0, 1000000)] public required int CoinsReward { get; init; }

    /// <summary>Extra coins for watching an advert after a victory, as a fraction of <see cref="CoinsReward"/>.</summary>
    [JsonPropertyName("_ExtraRewardsButtonWinRewardPercentage"), Range(0.0, 1.0)]
    public required float ExtraRewardsButtonWinRewardPercentage { get; init; }

    /// <summary>Extra coins for watching an advert after a defeat, as a fraction of <see cref="CoinsReward"/>.</summary>
    [JsonPropertyName("_ExtraRewardsButtonLoseRewardPercentage"), Range(0.0, 1.0)]
    public required float ExtraRewardsButtonLoseRewardPercentage { get; init; }

    [JsonPropertyName("_GemsReward"), Range(0, 10000)] public required int GemsReward { get; init; }
    [JsonPropertyName("_ExpWinReward"), Range(0, 100000)] public required int ExpWinReward { get; init; }
    [JsonPropertyName("_ExpLoseReward"), Range(0, 100000)] public required int ExpLoseReward { get; init; }

    /// <summary>Entry price of a battle, in coins.</summary>
    [JsonPropertyName("_CoinsEntry"), Range(0, 1000000)] public required int CoinsEntry { get; init; }

    /// <summary>Recommended strength for the arena. Weaker players get a warning before a battle.</summary>
    [JsonPropertyName("_RecommendedStrength")] public required int RecommendedStrength { get; init; }

    /// <summary>Season experience for a victory.</summary>
    [JsonPropertyName("_battlePassExpReward")] public required int BpExpReward { get; init; }

    /// <summary>The arena's own world. Battles take place there if both players have unlocked it.</summary>
    [JsonPropertyName("_World")] public required World World { get; init; }

    [JsonPropertyName("_IconSprite"), SpriteName] public required string IconSprite { get; init; }
    [JsonPropertyName("_ArenaName"), TextKey] public required string ArenaName { get; init; }

    /// <summary>Returns the number of extra coins for watching an advert after a battle.</summary>
    public int GetExtraReward(bool isWon)
    {
        float fraction = isWon ? ExtraRewardsButtonWinRewardPercentage : ExtraRewardsButtonLoseRewardPercentage;
        return (int)Math.Round(fraction * (double)CoinsReward);
    }

    /// <summary>
    /// Returns the player experience earned in a battle, including the bonus from the player's flag. During the tutorial, a defeat earns
    /// nothing.
    /// </summary>
    public int GetExpReward(bool isWon)
    {
        int defeatReward = ProfileManager.IsTutorialCompleted ? ExpLoseReward : 0;
        int baseReward = isWon ? ExpWinReward : defeatReward;
        return (int)MathF.Round(ProfileManager.Profile.FlagExpBonus * baseReward);
    }
}
