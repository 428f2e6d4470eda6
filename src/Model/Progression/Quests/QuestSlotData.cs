using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>A quest slot, including its current quest and the player's progress.</summary>
public sealed class QuestSlotData
{
    public QuestSlotData() { }

    /// <summary>Creates a slot with the same quest, progress and difficulty as another slot. Both slots share one quest object.</summary>
    public QuestSlotData(QuestSlotData other)
    {
        questStorageData = other.questStorageData;
        currentProgress = other.currentProgress;
        questDifficulty = other.questDifficulty;
    }

    /// <summary>The quest in this slot, or null if the slot is empty.</summary>
    public QuestStorageData? questStorageData { get; set; }

    public int currentProgress { get; set; }

    public QuestDifficulty questDifficulty { get; set; }

    /// <summary>Whether the slot is available without the battle pass.</summary>
    public bool isFreeSlot { get; set; }

    /// <summary>Index of this slot among the advert quests. Not used in other sections.</summary>
    public int indexADSQuest { get; set; }

    public bool isEmptySlot => questStorageData is null;

    public bool isQuestComplete => questStorageData is { } quest && currentProgress == quest.Current?.ProgressBar;

    /// <summary>Assigns a new quest to the slot, sets its difficulty to that of the slot and resets the progress.</summary>
    public void SetQuest(QuestStorageData quest)
    {
        questStorageData = quest;
        currentProgress = 0;
        quest.Current = quest.Difficulties.First(target => target.Difficulty == questDifficulty);
        quest.Setup();
    }

    /// <summary>Adds progress to the quest, and completes it once the target is reached.</summary>
    /// <param name="amount">Progress to add. Anything beyond the target is lost.</param>
    public void SetProgress(int amount)
    {
        if (questStorageData?.Current is not { } target) return;
        currentProgress = Math.Clamp(currentProgress + amount, 0, target.ProgressBar);
        if (isQuestComplete) CompleteQuest();
    }

    /// <summary>Completes the quest, empties the slot and awards the season experience for the quest.</summary>
    public void CompleteQuest()
    {
        if (questStorageData is not { } quest) return;

        int experience = SettingsProvider.GetQuestSettings().GetReward(questDifficulty);
        AnalyticsAggregator.LogQuestDone(questDifficulty, quest.Type, experience, quest.QuestReceiptTime);
        GameLogger.Log($"Quests {quest.Type} Complete. Difficulty - {questDifficulty}.", LogChannel.Quests);

        questStorageData = null;
        currentProgress = 0;
        QuestManager.IsAnyQuestReached = true;
        ProfileManager.Profile.BattlePassProfile.AddExp(experience);
    }
}
