using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>A place for a quest.</summary>
public sealed class QuestSlotData
{
    public QuestSlotData() { }

    /// <summary>As the place stands now; the quest is the same object.</summary>
    public QuestSlotData(QuestSlotData other)
    {
        questStorageData = other.questStorageData;
        currentProgress = other.currentProgress;
        questDifficulty = other.questDifficulty;
    }

    /// <summary>Nothing while the place is empty.</summary>
    public QuestStorageData? questStorageData { get; set; }

    public int currentProgress { get; set; }

    public QuestDifficulty questDifficulty { get; set; }

    /// <summary>Open to all, not only to owners of the battle pass.</summary>
    public bool isFreeSlot { get; set; }

    /// <summary>Among the places for adverts.</summary>
    public int indexADSQuest { get; set; }

    public bool isEmptySlot => questStorageData is null;

    public bool isQuestComplete => questStorageData is { } quest && currentProgress == quest.Current?.ProgressBar;

    /// <summary>A new quest, of the place's own difficulty.</summary>
    public void Put(QuestStorageData quest)
    {
        (questStorageData, currentProgress) = (quest, 0);
        quest.Current = quest.Difficulties.First(asked => asked.Difficulty == questDifficulty);
        quest.Setup();
    }

    /// <summary>So much more was done. What is more than the quest asks for is lost.</summary>
    public void SetProgress(int value)
    {
        if (questStorageData?.Current is not { } asked) return;
        currentProgress = Math.Clamp(currentProgress + value, 0, asked.ProgressBar);
        if (isQuestComplete) CompleteQuest();
    }

    /// <summary>The place is empty again, and the season has its experience.</summary>
    public void CompleteQuest()
    {
        if (questStorageData is not { } quest) return;
        int experience = SettingsProvider.GetQuestSettings().GetReward(questDifficulty);
        AnalyticsAggregator.LogQuestDone(questDifficulty, quest.Type, experience, quest.QuestReceiptTime);
        GameLogger.Log($"Quests {quest.Type} Complete. Difficulty - {questDifficulty}.", LogChannel.Quests);
        (questStorageData, currentProgress) = (null, 0);
        QuestManager.IsAnyQuestReached = true;
        ProfileManager.Profile.BattlePassProfile.AddExp(experience);
    }
}
