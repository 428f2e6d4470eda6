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
}
