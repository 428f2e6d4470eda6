using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>What each level of the player brings, from the first on.</summary>
public sealed record LevelProgressSettings : SettingsRecord
{
    [MinLength(1)] public required IReadOnlyList<LevelProgressData> Levels { get; init; }
}

public sealed record LevelProgressData
{
    public required int Id { get; init; }
    public required LevelProgressRewarType RewardType { get; init; }

    /// <summary>The arrow, arena, chest, gift or map, or an amount.</summary>
    public required string RewardName { get; init; }

    [SpriteName] public string? Icon { get; init; }
    [Range(0.1, 10.0)] public required float RewardSpriteScale { get; init; }
}
