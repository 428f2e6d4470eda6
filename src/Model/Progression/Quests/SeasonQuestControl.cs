using Kelthorn.App;

namespace Kelthorn.Progression;

/// <summary>
/// Manages the season quests, which are harder than most daily quests. New ones arrive on the weekdays listed in the settings, and players
/// who were away also get the quests they missed. Each difficulty has a limited number of slots.
/// </summary>
public sealed class SeasonQuestControl() : QuestSectionControl(QuestSectionType.Season)
{
    public override List<QuestSlotData> Slots => Profile.SeasonQuestsSlots;

    protected override (DateTime Last, int Seconds) ResetSchedule
    {
        get => (Profile.LastResetSeasonQuests, Profile.SeasonQuestResetTime);
        set => (Profile.LastResetSeasonQuests, Profile.SeasonQuestResetTime) = value;
    }

    public override void UpdateProgress(QuestType quest, int amount)
    {
        for (int i = Slots.Count - 1; i >= 0; i--)
        {
            if (Slots[i].questStorageData?.Type != quest) continue;
            Slots[i].SetProgress(amount);
            if (!Slots[i].isEmptySlot) continue;

            Slots.RemoveAt(i);
            if (!IsSeasonEnding(TimeManager.Now)) CreateSlots(maxCount: 1);
        }
    }

    public override bool ReplaceQuest(QuestType quest) => ReplaceQuestInSlot(quest);

    public override void CompleteOverlimitQuests()
    {
        while (Slots.FindLast(slot => CountSimilarSlots(slot) > GetLimit(slot)) is { } slot)
        {
            if (!slot.isEmptySlot) slot.CompleteQuest();
            Slots.Remove(slot);
        }
    }

    protected override void Refill(DateTime lastReset, DateTime now)
    {
        int missedResets = lastReset == DateTime.MinValue
            ? 1
            : Settings.ListDayOfGenerationQuest.Sum(day => GameUtils.CountWeekdaysBetween(lastReset.ToLocalTime(), now, day));
        for (int i = 0; i < missedResets; i++)
        {
            if (Slots.Count == 0) CreateSlots();
            FillEmptySlots();
            CreateSlots();
        }
        DropEmptySlotsAtSeasonEnd(now);
    }

    /// <summary>Adds empty slots, up to the limit for each difficulty and the number of quests available to fill them.</summary>
    /// <param name="maxCount">Maximum number of slots to add.</param>
    private void CreateSlots(int maxCount = int.MaxValue)
    {
        int remainingQuests = QuestManager.GetCountAvailableQuests() - Profile.DailyQuestsSlots.Concat(Slots).Count(static slot => slot.isEmptySlot);
        foreach (var slotSettings in Settings.ListQuestSlots)
        {
            if (remainingQuests <= 0 || maxCount <= 0) return;
            var slot = new QuestSlotData { questDifficulty = slotSettings.DifficultySlot, isFreeSlot = slotSettings.IsFreeSlot };
            if (CountSimilarSlots(slot) >= GetLimit(slot)) continue;

            Slots.Add(slot);
            remainingQuests--;
            maxCount--;
        }
    }

    private int GetLimit(QuestSlotData slot) => Settings.GetLimit(slot.isFreeSlot, slot.questDifficulty);

    private int CountSimilarSlots(QuestSlotData slot) =>
        Slots.Count(other => other.isFreeSlot == slot.isFreeSlot && other.questDifficulty == slot.questDifficulty);
}
