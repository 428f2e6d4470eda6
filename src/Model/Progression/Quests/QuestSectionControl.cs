using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Progression;

/// <summary>Manages one section of the player's quests, such as the daily ones. The quests themselves are stored in the profile.</summary>
public abstract class QuestSectionControl(QuestSectionType type)
{
    public QuestSectionType SectionType => type;

    public abstract List<QuestSlotData> Slots { get; }

    protected static QuestsProfile Profile => ProfileManager.Profile.QuestsProfile;

    protected SectionQuestSettings Settings => SettingsProvider.GetQuestSettings().GetSectionQuestSettingsByType(type);

    /// <summary>Time of the most recent reset, in UTC, and the number of seconds from then until the next one.</summary>
    protected abstract (DateTime Last, int Seconds) ResetSchedule { get; set; }

    /// <summary>Adds progress to all quests of the given type in this section.</summary>
    public virtual void UpdateProgress(QuestType quest, int amount) { }

    /// <summary>Replaces this section's quest of the given type with one of a different type.</summary>
    /// <returns>False if the section has no such quest, or if no other quest is available.</returns>
    public virtual bool ReplaceQuest(QuestType quest) => false;

    /// <summary>
    /// Completes and removes quests beyond the slot limits in the settings. The player still gets the experience for them.
    /// </summary>
    public virtual void CompleteOverlimitQuests() { }

    /// <summary>Gives the section new quests if its reset is due.</summary>
    /// <param name="now">Current time in the device's time zone.</param>
    /// <returns>Whether the section was reset.</returns>
    public bool CheckReset(DateTime now)
    {
        var last = ResetSchedule.Last;
        var utcNow = now.ToUniversalTime();
        if (last > utcNow)
        {
            // The device's clock was ahead when the last reset was recorded.
            last = utcNow;
            ResetSchedule = (last, GetSecondsToReset(now));
        }

        // Don't use the saved number of seconds: midnight comes earlier or later if the player travels to another time zone.
        if (now < GameUtils.NextResetTime(last.ToLocalTime(), Settings.ListDayOfGenerationQuest)) return false;
        ResetSchedule = (utcNow, GetSecondsToReset(now));
        Refill(last, now);
        return true;
    }

    public TimeSpan GetTimeLeftToReset(DateTime now) => GameUtils.GetTimeToNextReset(now, Settings.ListDayOfGenerationQuest);

    /// <summary>Whether the season ends before the section gets new quests.</summary>
    public bool IsSeasonEnding(DateTime now) => QuestManager.SeasonEnd is not { } end || GameUtils.NextResetTime(now, Settings.ListDayOfGenerationQuest) >= end;

    /// <summary>Fills the section with new quests. Called when the section is reset.</summary>
    /// <param name="lastReset">Time of the previous reset, in UTC.</param>
    /// <param name="now">Current time in the device's time zone.</param>
    protected abstract void Refill(DateTime lastReset, DateTime now);

    /// <summary>
    /// Updates the section's slots to match the settings: their number, their difficulty and whether they require the battle pass.
    /// </summary>
    protected void MatchSlots()
    {
        var slotSettings = Settings.ListQuestSlots;
        if (Slots.Count > slotSettings.Count) Slots.RemoveRange(slotSettings.Count, Slots.Count - slotSettings.Count);
        while (Slots.Count < slotSettings.Count) Slots.Add(new());
        for (int i = 0; i < slotSettings.Count; i++)
        {
            Slots[i].questDifficulty = slotSettings[i].DifficultySlot;
            Slots[i].isFreeSlot = slotSettings[i].IsFreeSlot;
        }
    }

    /// <summary>Puts new quests into empty slots, as long as any are available.</summary>
    protected void FillEmptySlots()
    {
        foreach (var slot in Slots.Where(static slot => slot.isEmptySlot))
            if (QuestManager.TakeNextAvailableQuest() is { } quest) slot.SetQuest(quest);
    }

    /// <summary>Removes empty slots if the section won't get any more quests this season.</summary>
    protected void DropEmptySlotsAtSeasonEnd(DateTime now)
    {
        if (IsSeasonEnding(now)) Slots.RemoveAll(static slot => slot.isEmptySlot);
    }

    protected bool ReplaceQuestInSlot(QuestType quest)
    {
        if (Slots.Find(slot => slot.questStorageData?.Type == quest) is not { } slot) return false;
        if (QuestManager.TakeNextAvailableQuest() is not { } next) return false;

        slot.SetQuest(next);
        AnalyticsAggregator.LogQuestReplacement(quest, next.Type);
        return true;
    }

    /// <summary>Returns the number of seconds until the section's next reset, rounded up so that the reset is never early.</summary>
    private int GetSecondsToReset(DateTime now) => (int)Math.Ceiling(GetTimeLeftToReset(now).TotalSeconds);
}
