using System.ComponentModel.DataAnnotations;
using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Rewards;

namespace Kelthorn.Progression;

/// <summary>What each level of the player brings, from the first on.</summary>
public sealed record LevelProgressSettings : SettingsRecord, IValidatable
{
    [MinLength(1)] public required IReadOnlyList<LevelProgressData> Levels { get; init; }

    /// <summary>The last level that brings this; 0 if none does.</summary>
    /// <param name="name">The arrow, arena or world.</param>
    public int FindLevel(LevelProgressRewarType type, string name)
    {
        for (int i = Levels.Count; i > 0; i--)
            if (Levels[i - 1].RewardType == type && Levels[i - 1].RewardName == name) return i;
        return 0;
    }

    public IEnumerable<(string Property, string Problem)> Validate() =>
        Levels.Where((level, i) => level.Id != i + 1).Select(static level => (nameof(Levels), $"level {level.Id} stands in the place of another"));
}

public sealed record LevelProgressData
{
    public required int Id { get; init; }
    public required LevelProgressRewarType RewardType { get; init; }

    /// <summary>The arrow, arena, chest, gift or map, or an amount.</summary>
    public required string RewardName { get; init; }

    [Range(0.1, 10.0)] public required float RewardSpriteScale { get; init; }

    /// <summary>For reports.</summary>
    public string RewardId => RewardType switch
    {
        LevelProgressRewarType.Gold => $"coins_{RewardName}",
        LevelProgressRewarType.Gem => $"gems_{RewardName}",
        _ => $"{RewardType}".ToLowerInvariant() + $"_{RewardName}",
    };

    /// <summary>Null for a level that brings nothing.</summary>
    public IRewardItem? ToRewardData() => RewardType switch
    {
        LevelProgressRewarType.Arrow => new ArrowRewardData(Enum.Parse<ArrowheadType>(RewardName), RarityType.Normal),
        LevelProgressRewarType.Arena => new ArenaRewardData(Number, RarityType.Normal),
        LevelProgressRewarType.Chest => new ChestRewardData(Enum.Parse<ChestType>(RewardName), 1, RarityType.Normal) { Source = ChestGainSource.LevelUp },
        LevelProgressRewarType.Gold => Amount(ResourceType.Coins),
        LevelProgressRewarType.Gem => Amount(ResourceType.Gems),
        LevelProgressRewarType.Keys => Amount(ResourceType.Keys),
        LevelProgressRewarType.Map => new MapRewardData(Enum.Parse<World>(RewardName), RarityType.Normal),
        LevelProgressRewarType.Gift => new GiftRewardData(Enum.Parse<GiftType>(RewardName), 1, RarityType.Normal),
        _ => null,
    };

    private int Number => int.Parse(RewardName, CultureInfo.InvariantCulture);

    private ResourceRewardData Amount(ResourceType resource) => new(resource, Number, RarityType.Normal) { Source = ResourceGainSource.LevelUp };
}
