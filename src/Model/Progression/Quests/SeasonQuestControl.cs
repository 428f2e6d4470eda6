using Kelthorn.App;

namespace Kelthorn.Progression;

/// <summary>
/// Larger quests that arrive on certain days of the week. The settings limit the number of slots for each difficulty. Players who were away
/// get the quests that they missed.
/// </summary>
public sealed class SeasonQuestControl() : QuestSectionControl(QuestSectionType.Season)
{
    public override List<QuestSlotData> Slots => Profile.SeasonQuestsSlots;

    protected override (DateTime Last, int Seconds) Reset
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
            if (!IsSeasonEnding(TimeManager.Now)) CreateSlots(most: 1);
        }
    }

    public override bool ReplaceQuest(QuestType quest) => ReplaceQuestInSlot(quest);

    public override void CompleteOverlimitQuests()
    {
        while (Slots.FindLast(slot => CountAlike(slot) > GetLimit(slot)) is { } slot)
        {
            if (!slot.isEmptySlot) slot.CompleteQuest();
            Slots.Remove(slot);
        }
    }

    protected override void Refill(DateTime last, DateTime now)
    {
        int missed = last == DateTime.MinValue ? 1 : Settings.ListDayOfGenerationQuest.Sum(day => GameUtils.CountWeekdaysBetween(last.ToLocalTime(), now, day));
        for (int i = 0; i < missed; i++)
        {
            if (Slots.Count == 0) CreateSlots();
            FillEmptySlots();
            CreateSlots();
        }
        DropEmptySlotsAtSeasonEnd(now);
    }

    /// <summary>Adds empty slots up to the limit for each difficulty, but no more than there are quests for.</summary>
    /// <param name="most">Maximum number of slots to add.</param>
    private void CreateSlots(int most = int.MaxValue)
    {
        int free = QuestManager.GetCountAvailableQuests() - Profile.DailyQuestsSlots.Concat(Slots).Count(static slot => slot.isEmptySlot);
        foreach (var place in Settings.ListQuestSlots)
        {
            if (free <= 0 || most <= 0) return;
            var slot = new QuestSlotData { questDifficulty = place.DifficultySlot, isFreeSlot = place.IsFreeSlot };
            if (CountAlike(slot) >= GetLimit(slot)) continue;

            Slots.Add(slot);
            free--;
            most--;
        }
    }

    private int GetLimit(QuestSlotData slot) => Settings.GetLimit(slot.isFreeSlot, slot.questDifficulty);

    private int CountAlike(QuestSlotData slot) => Slots.Count(other => other.isFreeSlot == slot.isFreeSlot && other.questDifficulty == slot.questDifficulty);
}
