using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

public sealed record QuestSettings : SettingsRecord, IValidatable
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

    /// <summary>Experience for the season.</summary>
    public int GetReward(QuestDifficulty difficulty) => QuestReward.First(reward => reward.Difficulty == difficulty).BattlePassExperience;

    public SectionQuestSettings GetSectionQuestSettingsByType(QuestSectionType type) => SectionQuestSettings.First(section => section.SectionType == type);

    /// <summary>A new one.</summary>
    public QuestStorageData GetQuestByType(QuestType type) => QuestStorageData.Create(Quests.First(quest => quest.Type == type));

    public string GetIconQuestByType(QuestType type) => Quests.First(quest => quest.Type == type).IconQuest;

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (SettingsProvider.GetGiftSettings(RoyalGiftName) is null) yield return (nameof(RoyalGiftName), $"there is no gift {RoyalGiftName}");
    }
}

public sealed record DifficultyRewards(QuestDifficulty Difficulty, [property: Range(0, 10000)] int BattlePassExperience);

/// <param name="Difficulties">By <see cref="QuestDifficulty"/>.</param>
public sealed record Quest(
    QuestType Type, [property: TextKey] string Title, [property: TextKey] string Description, [property: SpriteName] string IconQuest,
    IReadOnlyList<QuestProgress> Difficulties);

/// <param name="ListDayOfGenerationQuest">New quests come at the beginning of these days.</param>
/// <param name="QuestsLimit">Only season quests have limits. There are none of a sort that isn't listed.</param>
public sealed record SectionQuestSettings(
    QuestSectionType SectionType, [property: TextKey] string Title, IReadOnlyList<QuestSlot> ListQuestSlots,
    IReadOnlyList<DayOfWeek> ListDayOfGenerationQuest, IReadOnlyList<QuestsLimitData> QuestsLimit)
{
    public int GetLimit(bool isFree, QuestDifficulty difficulty) =>
        QuestsLimit.FirstOrDefault(limit => limit.IsFreeSlot == isFree && limit.QuestDifficulty == difficulty, new(isFree, difficulty, -1)).Limit;
}

/// <param name="IsFreeSlot">Else only for owners of the battle pass.</param>
public readonly record struct QuestSlot(bool IsFreeSlot, QuestDifficulty DifficultySlot);

public readonly record struct QuestsLimitData(bool IsFreeSlot, QuestDifficulty QuestDifficulty, int Limit);
