using System.ComponentModel.DataAnnotations;
using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Rewards;

namespace Kelthorn.Progression;

/// <summary>Rewards for reaching each player level, starting with level 1.</summary>
public sealed record LevelProgressSettings : SettingsRecord, IValidatable
{
    [MinLength(1)] public required IReadOnlyList<LevelProgressData> Levels { get; init; }

    /// <summary>Returns the highest level that gives a particular reward, or 0 if there is none.</summary>
    /// <param name="type">Type of the reward.</param>
    /// <param name="name">Name of the reward, as in <see cref="LevelProgressData.RewardName"/>.</param>
    public int FindLevel(LevelProgressRewarType type, string name)
    {
        for (int i = Levels.Count; i > 0; i--)
            if (Levels[i - 1].RewardType == type && Levels[i - 1].RewardName == name) return i;
        return 0;
    }

    public IEnumerable<(string Property, string Problem)> Validate() =>
        Levels.Where((level, i) => level.Id != i + 1).Select(static level => (nameof(Levels), $"level {level.Id} is at the wrong position in the list"));
}

/// <summary>Reward for reaching a player level.</summary>
public sealed record LevelProgressData
{
    public required int Id { get; init; }
    public required LevelProgressRewarType RewardType { get; init; }

    /// <summary>
    /// Name of the arrow, chest, gift or world that the player gets. For an arena, its number. For a currency, the amount.
    /// </summary>
    public required string RewardName { get; init; }

    [Range(0.1, 10.0)] public required float RewardSpriteScale { get; init; }

    /// <summary>ID of the reward in analytics.</summary>
    public string RewardId => RewardType switch
    {
        LevelProgressRewarType.Gold => $"coins_{RewardName}",
        LevelProgressRewarType.Gem => $"gems_{RewardName}",
        _ => $"{RewardType}".ToLowerInvariant() + $"_{RewardName}",
    };

    /// <summary>Returns the reward, or null if the level has none.</summary>
    public IRewardItem? ToRewardData() => RewardType switch
    {
        LevelProgressRewarType.Arrow => new ArrowRewardData(Enum.Parse<ArrowheadType>(RewardName), RarityType.Normal),
        LevelProgressRewarType.Arena => new ArenaRewardData(Number, RarityType.Normal),
        LevelProgressRewarType.Chest => new ChestRewardData(Enum.Parse<ChestType>(RewardName), 1, RarityType.Normal) { Source = ChestGainSource.LevelUp },
        LevelProgressRewarType.Gold => CreateResourceReward(ResourceType.Coins),
        LevelProgressRewarType.Gem => CreateResourceReward(ResourceType.Gems),
        LevelProgressRewarType.Keys => CreateResourceReward(ResourceType.Keys),
        LevelProgressRewarType.Map => new MapRewardData(Enum.Parse<World>(RewardName), RarityType.Normal),
        LevelProgressRewarType.Gift => new GiftRewardData(Enum.Parse<GiftType>(RewardName), 1, RarityType.Normal),
        _ => null,
    };

    private int Number => int.Parse(RewardName, CultureInfo.InvariantCulture);

    private ResourceRewardData CreateResourceReward(ResourceType resource) => new(resource, Number, RarityType.Normal) { Source = ResourceGainSource.LevelUp };
}
