using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Settings for quests and for royal gifts, which players earn by winning battles.</summary>
public sealed record QuestSettings : SettingsRecord, IValidatable
{
    /// <summary>Price of the first quest replacement after a reset, in gems.</summary>
    [JsonPropertyName("_baseReplaceCost"), Range(0, 10000)] public required int BaseReplaceCost { get; init; }

    /// <summary>Multiplier applied to the price after each quest replacement.</summary>
    [JsonPropertyName("_replaceCostMultiplier"), Range(1.0, 100.0)] public required float ReplaceCostMultiplier { get; init; }

    /// <summary>Number of quests that the player can replace by watching adverts before the next reset.</summary>
    [JsonPropertyName("_rewardedVideoReplacesAmount"), Range(0, 100)] public required int RewardedVideoReplacesAmount { get; init; }

    /// <summary>Time after which the price and the remaining number of quest replacements are reset, in minutes.</summary>
    [JsonPropertyName("_resetTimer"), Range(1, 100000)] public required int ResetTimer { get; init; }

    /// <summary>Time after which the player's supply of royal gifts is restocked, in minutes.</summary>
    [JsonPropertyName("_royalGiftResetTimer"), Range(1, 100000)] public required int RoyalGiftResetTimer { get; init; }

    /// <summary>Name of the royal gift's settings file in Meta/Gifts.</summary>
    [JsonPropertyName("_royalGiftName")] public required string RoyalGiftName { get; init; }

    /// <summary>Number of royal gifts that the player can open before the next restock.</summary>
    [JsonPropertyName("_royalGiftAmount"), Range(0, 100)] public required int RoyalGiftAmount { get; init; }

    /// <summary>Number of victories needed to open a royal gift.</summary>
    [JsonPropertyName("_royalGiftProgressBar"), Range(1, 100)] public required int RoyalGiftProgressBar { get; init; }

    [JsonPropertyName("_QuestReward")] public required IReadOnlyList<DifficultyRewards> QuestReward { get; init; }
    [JsonPropertyName("_quests")] public required IReadOnlyList<Quest> Quests { get; init; }
    [JsonPropertyName("_SectionQuestSettings")] public required IReadOnlyList<SectionQuestSettings> SectionQuestSettings { get; init; }

    /// <summary>Returns the season experience for completing a quest of the given difficulty.</summary>
    public int GetReward(QuestDifficulty difficulty) => QuestReward.First(reward => reward.Difficulty == difficulty).BattlePassExperience;

    public SectionQuestSettings GetSectionQuestSettingsByType(QuestSectionType type) => SectionQuestSettings.First(section => section.SectionType == type);

    /// <summary>Creates a new quest of the given type.</summary>
    public QuestStorageData GetQuestByType(QuestType type) => QuestStorageData.Create(Quests.First(quest => quest.Type == type));

    public string GetIconQuestByType(QuestType type) => Quests.First(quest => quest.Type == type).IconQuest;

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (SettingsProvider.GetGiftSettings(RoyalGiftName) is null)
            yield return (nameof(RoyalGiftName), $"there is no gift {RoyalGiftName}");
    }
}

public sealed record DifficultyRewards(QuestDifficulty Difficulty, [property: Range(0, 10000)] int BattlePassExperience);

/// <summary>Settings of a quest type, including its text, icon and targets.</summary>
/// <param name="Type">Type of the quest.</param>
/// <param name="Title">Localisation key of the title.</param>
/// <param name="Description">Localisation key of the description.</param>
/// <param name="IconQuest">Name of the icon's sprite.</param>
/// <param name="Difficulties">Quest targets, one per <see cref="QuestDifficulty"/>.</param>
public sealed record Quest(
    QuestType Type, [property: TextKey] string Title, [property: TextKey] string Description, [property: SpriteName] string IconQuest,
    IReadOnlyList<QuestProgress> Difficulties);

/// <summary>Settings of a quest section, such as the daily quests.</summary>
/// <param name="SectionType">Type of the section.</param>
/// <param name="Title">Localisation key of the section's title.</param>
/// <param name="ListQuestSlots">Slots of the section.</param>
/// <param name="ListDayOfGenerationQuest">Days of the week on which new quests arrive, at midnight.</param>
/// <param name="QuestsLimit">
/// Maximum number of slots for each difficulty, used only for season quests. Difficulties that aren't listed have no slots.
/// </param>
public sealed record SectionQuestSettings(
    QuestSectionType SectionType, [property: TextKey] string Title, IReadOnlyList<QuestSlot> ListQuestSlots,
    IReadOnlyList<DayOfWeek> ListDayOfGenerationQuest, IReadOnlyList<QuestsLimitData> QuestsLimit)
{
    /// <summary>
    /// Returns the maximum number of slots with the given difficulty, counting free and battle pass slots separately. Returns -1, which
    /// allows no slots, if the settings don't list a limit.
    /// </summary>
    public int GetLimit(bool isFree, QuestDifficulty difficulty) =>
        QuestsLimit.FirstOrDefault(limit => limit.IsFreeSlot == isFree && limit.QuestDifficulty == difficulty, new(isFree, difficulty, -1)).Limit;
}

/// <summary>Settings of a slot in a quest section.</summary>
/// <param name="IsFreeSlot">Whether the slot is available without the battle pass.</param>
/// <param name="DifficultySlot">Difficulty of the quests in the slot.</param>
public readonly record struct QuestSlot(bool IsFreeSlot, QuestDifficulty DifficultySlot);

/// <summary>
/// Maximum number of slots with the same difficulty. Free slots and slots that require the battle pass have separate limits.
/// </summary>
public readonly record struct QuestsLimitData(bool IsFreeSlot, QuestDifficulty QuestDifficulty, int Limit);
