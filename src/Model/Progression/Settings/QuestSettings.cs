using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

public sealed record QuestSettings : SettingsRecord, IChecked
{
    /// <summary>Gems for the first new quest of a day.</summary>
    [JsonPropertyName("_baseReplaceCost"), Range(0, 10000)] public required int BaseReplaceCost { get; init; }

    [JsonPropertyName("_replaceCostMultiplier"), Range(1.0, 100.0)] public required float ReplaceCostMultiplier { get; init; }
    [JsonPropertyName("_rewardedVideoReplacesAmount"), Range(0, 100)] public required int RewardedVideoReplacesAmount { get; init; }

    /// <summary>Minutes until replacing is cheap again.</summary>
    [JsonPropertyName("_resetTimer"), Range(1, 100000)] public required int ResetTimer { get; init; }

    /// <summary>Minutes until there are new royal gifts.</summary>
    [JsonPropertyName("_royalGiftResetTimer"), Range(1, 100000)] public required int RoyalGiftResetTimer { get; init; }

    /// <summary>Its settings in Meta/Gifts.</summary>
    [JsonPropertyName("_royalGiftName")] public required string RoyalGiftName { get; init; }

    [JsonPropertyName("_royalGiftAmount"), Range(0, 100)] public required int RoyalGiftAmount { get; init; }

    /// <summary>Battles to win for one.</summary>
    [JsonPropertyName("_royalGiftProgressBar"), Range(1, 100)] public required int RoyalGiftProgressBar { get; init; }

    [JsonPropertyName("_QuestReward")] public required IReadOnlyList<DifficultyRewards> QuestReward { get; init; }
    [JsonPropertyName("_quests")] public required IReadOnlyList<Quest> Quests { get; init; }
    [JsonPropertyName("_SectionQuestSettings")] public required IReadOnlyList<SectionQuestSettings> SectionQuestSettings { get; init; }

    public IEnumerable<(string Property, string Problem)> Problems()
    {
        if (SettingsProvider.GetGiftSettings(RoyalGiftName) is null) yield return (nameof(RoyalGiftName), $"there is no gift {RoyalGiftName}");
    }
}

public sealed record DifficultyRewards(QuestDifficulty Difficulty, [property: Range(0, 10000)] int BattlePassExperience);

/// <param name="Difficulties">By <see cref="QuestDifficulty"/>.</param>
public sealed record Quest(
    QuestType Type, [property: TextKey] string Title, [property: TextKey] string Description, [property: SpriteName] string IconQuest,
    IReadOnlyList<QuestProgress> Difficulties);

public sealed record SectionQuestSettings(
    QuestSectionType SectionType, [property: TextKey] string Title, IReadOnlyList<QuestSlot> ListQuestSlots, IReadOnlyList<DayOfWeek> ListDayOfGenerationQuest,
    IReadOnlyList<QuestsLimitData> QuestsLimit);

/// <param name="IsFreeSlot">Else only for owners of the battle pass.</param>
public readonly record struct QuestSlot(bool IsFreeSlot, QuestDifficulty DifficultySlot);

public readonly record struct QuestsLimitData(bool IsFreeSlot, QuestDifficulty QuestDifficulty, int Limit);
