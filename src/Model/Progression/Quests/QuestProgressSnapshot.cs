namespace Kelthorn.Progression;

/// <summary>What the player had before a battle, to tell afterwards what it has brought.</summary>
public sealed class QuestProgressSnapshot
{
    private DateTime season;

    /// <summary>In the order of the quests.</summary>
    public List<QuestProgressEntry> Comparisons { get; private set; } = [];

    public List<QuestSlotData> Snapshot { get; private set; } = [];

    /// <summary>Of the season.</summary>
    public int Level { get; private set; } = 1;

    /// <summary>Within the level.</summary>
    public int Experience { get; private set; }

    public void CreateSnapshot()
    {
        if (BattlePassManager.CurrentSeasonProfile is not { } now) return;
        Snapshot = [.. QuestManager.GetAllActiveQuest().Select(static slot => new QuestSlotData(slot))];
        (season, Level, Experience) = (now.StartTimeID, now.Level, now.Experience);
    }

    /// <summary>Fills <see cref="Comparisons"/> with the quests that have got on. What isn't there any more was finished.</summary>
    public void QuestComparison()
    {
        Comparisons = [];
        if (BattlePassManager.CurrentSeasonProfile?.StartTimeID != season) return;    // it has taken its quests along
        foreach (var before in Snapshot)
        {
            var now = QuestManager.GetAllActiveQuest().FirstOrDefault(slot => slot.questStorageData == before.questStorageData);
            int progress = now?.currentProgress ?? before.questStorageData!.Current!.ProgressBar;
            if (progress > before.currentProgress) Comparisons.Add(new(before, progress));
        }
    }

    /// <summary>Over all levels.</summary>
    public int GetBpExpGained()
    {
        if (BattlePassManager.CurrentSeasonProfile is not { } now || now.StartTimeID != season) return 0;
        return Enumerable.Range(Level, now.Level - Level).Sum(BattlePassManager.CurrentSeasonSettings!.GetLevelExp) + now.Experience - Experience;
    }
}

/// <param name="Slot">As it was before the battle.</param>
public readonly record struct QuestProgressEntry(QuestSlotData Slot, int NewProgress);
