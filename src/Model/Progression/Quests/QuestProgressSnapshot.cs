namespace Kelthorn.Progression;

/// <summary>Snapshot of the player's quests and season experience before a battle, used to show the progress made in it.</summary>
public sealed class QuestProgressSnapshot
{
    private DateTime seasonStart;

    /// <summary>Quests that have progressed since the snapshot was taken. Filled by <see cref="QuestComparison"/>.</summary>
    public List<QuestProgressEntry> Comparisons { get; private set; } = [];

    /// <summary>Copies of the quest slots before the battle.</summary>
    public List<QuestSlotData> Snapshot { get; private set; } = [];

    /// <summary>Season level before the battle.</summary>
    public int Level { get; private set; } = 1;

    /// <summary>Experience within <see cref="Level"/> before the battle.</summary>
    public int Experience { get; private set; }

    public void CreateSnapshot()
    {
        if (BattlePassManager.CurrentSeasonProfile is not { } currentSeason) return;
        Snapshot = [.. QuestManager.GetAllActiveQuest().Select(static slot => new QuestSlotData(slot))];
        seasonStart = currentSeason.StartTimeID;
        Level = currentSeason.Level;
        Experience = currentSeason.Experience;
    }

    /// <summary>
    /// Fills <see cref="Comparisons"/> with the quests that have progressed since the snapshot was taken. Quests that no longer exist count
    /// as completed.
    /// </summary>
    public void QuestComparison()
    {
        Comparisons = [];
        if (BattlePassManager.CurrentSeasonProfile?.StartTimeID != seasonStart) return; // the old quests ended with their season
        foreach (var slotBefore in Snapshot)
        {
            var slotNow = QuestManager.GetAllActiveQuest().FirstOrDefault(slot => slot.questStorageData == slotBefore.questStorageData);
            int progress = slotNow?.currentProgress ?? slotBefore.questStorageData!.Current!.ProgressBar;
            if (progress > slotBefore.currentProgress) Comparisons.Add(new(slotBefore, progress));
        }
    }

    /// <summary>Returns the season experience gained since the snapshot was taken, including experience from completed levels.</summary>
    public int GetBpExpGained()
    {
        if (BattlePassManager.CurrentSeasonProfile is not { } currentSeason || currentSeason.StartTimeID != seasonStart)
            return 0;
        int levelsExperience = Enumerable.Range(Level, currentSeason.Level - Level).Sum(BattlePassManager.CurrentSeasonSettings!.GetLevelExp);
        return levelsExperience + currentSeason.Experience - Experience;
    }
}

/// <summary>Progress of a quest during a battle.</summary>
/// <param name="Slot">Copy of the quest's slot from before the battle.</param>
/// <param name="NewProgress">Progress of the quest after the battle.</param>
public readonly record struct QuestProgressEntry(QuestSlotData Slot, int NewProgress);
