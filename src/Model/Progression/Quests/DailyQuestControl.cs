using Kelthorn.App;

namespace Kelthorn.Progression;

/// <summary>
/// Manages the daily quests, which have a fixed number of slots. Every day, empty slots get a new quest, while unfinished quests stay.
/// </summary>
public sealed class DailyQuestControl() : QuestSectionControl(QuestSectionType.Daily)
{
    public override List<QuestSlotData> Slots => Profile.DailyQuestsSlots;

    protected override (DateTime Last, int Seconds) ResetSchedule
    {
        get => (Profile.LastResetDailyQuests, Profile.DailyQuestResetTime);
        set => (Profile.LastResetDailyQuests, Profile.DailyQuestResetTime) = value;
    }

    public override void UpdateProgress(QuestType quest, int amount)
    {
        foreach (var slot in Slots.Where(slot => slot.questStorageData?.Type == quest)) slot.SetProgress(amount);
        DropEmptySlotsAtSeasonEnd(TimeManager.Now);
    }

    public override bool ReplaceQuest(QuestType quest) => ReplaceQuestInSlot(quest);

    protected override void Refill(DateTime lastReset, DateTime now)
    {
        MatchSlots();
        FillEmptySlots();
        DropEmptySlotsAtSeasonEnd(now);
    }
}
