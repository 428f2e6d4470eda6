using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Progression;

/// <summary>One of the groups in which the player has his quests. It has no memory of its own: all is in his profile.</summary>
public abstract class QuestSectionControl(QuestSectionType type)
{
    public QuestSectionType SectionType => type;

    public abstract List<QuestSlotData> Slots { get; }

    protected static QuestsProfile Profile => ProfileManager.Profile.QuestsProfile;

    protected SectionQuestSettings Settings => SettingsProvider.GetQuestSettings().GetSectionQuestSettingsByType(type);

    /// <summary>When it began anew, in universal time, and after how many seconds it does again.</summary>
    protected abstract (DateTime Last, int Seconds) Reset { get; set; }

    /// <summary>Something was done for all quests of a kind.</summary>
    public virtual void UpdateProgress(QuestType quest, int amount) { }

    /// <summary>Another quest in place of this one.</summary>
    /// <returns>Nothing has changed if there is no such quest any more, or no other.</returns>
    public virtual bool ReplaceQuest(QuestType quest) => false;

    /// <summary>If today's settings allow fewer quests than the player has, ends what is too much; he gets the experience.</summary>
    public virtual void CompleteOverlimitQuests() { }

    /// <summary>Begins anew if it is time.</summary>
    /// <param name="now">As the player's calendar has it, as in all that follow.</param>
    /// <returns>Whether it was.</returns>
    public bool CheckReset(DateTime now)
    {
        var (last, seconds) = Reset;
        var moment = now.ToUniversalTime();
        // The clock was ahead for a while.
        if (last > moment) Reset = (last, seconds) = (moment, GetSecondsToReset(now));
        if (moment - last < TimeSpan.FromSeconds(seconds)) return false;
        Reset = (moment, GetSecondsToReset(now));
        Refill(last, now);
        return true;
    }

    public TimeSpan GetTimeLeftToReset(DateTime now) => GameUtils.GetTimeToNextReset(now, Settings.ListDayOfGenerationQuest);

    /// <summary>The season is over before there are new quests.</summary>
    public bool IsSeasonEnding(DateTime now) => QuestManager.SeasonEnd is not { } end || GameUtils.NextResetTime(now, Settings.ListDayOfGenerationQuest) >= end;

    /// <param name="last">When it began anew the time before, in universal time.</param>
    protected abstract void Refill(DateTime last, DateTime now);

    /// <summary>As many places as the settings say, each as they describe it.</summary>
    protected void MatchSlots()
    {
        var places = Settings.ListQuestSlots;
        if (Slots.Count > places.Count) Slots.RemoveRange(places.Count, Slots.Count - places.Count);
        while (Slots.Count < places.Count) Slots.Add(new());
        for (int i = 0; i < places.Count; i++) (Slots[i].questDifficulty, Slots[i].isFreeSlot) = (places[i].DifficultySlot, places[i].IsFreeSlot);
    }

    /// <summary>Gives a quest to each empty place, as long as there are any.</summary>
    protected void FillEmptySlots()
    {
        foreach (var slot in Slots.Where(static slot => slot.isEmptySlot))
            if (QuestManager.TakeNextAvailableQuest() is { } quest) slot.Put(quest);
    }

    /// <summary>When nothing comes any more, nobody waits for it.</summary>
    protected void DropEmptySlotsAtSeasonEnd(DateTime now)
    {
        if (IsSeasonEnding(now)) Slots.RemoveAll(static slot => slot.isEmptySlot);
    }

    protected bool ReplaceQuestInSlot(QuestType quest)
    {
        if (Slots.Find(slot => slot.questStorageData?.Type == quest) is not { } slot || QuestManager.TakeNextAvailableQuest() is not { } next) return false;
        slot.Put(next);
        AnalyticsAggregator.LogQuestReplacement(quest, next.Type);
        return true;
    }

    /// <summary>Whole ones, and not one too early.</summary>
    private int GetSecondsToReset(DateTime now) => (int)Math.Ceiling(GetTimeLeftToReset(now).TotalSeconds);
}
