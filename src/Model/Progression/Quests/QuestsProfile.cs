namespace Kelthorn.Progression;

/// <summary>The player's quests.</summary>
public sealed class QuestsProfile
{
    /// <summary>From here come the next ones.</summary>
    public List<QuestStorageData> ListAvailableQuests { get; set; } = [];

    public List<QuestSlotData> DailyQuestsSlots { get; set; } = [];

    public List<QuestSlotData> SeasonQuestsSlots { get; set; } = [];

    public List<QuestSlotData> SponsorQuestsSlots { get; set; } = [];

    public DateTime LastResetDailyQuests { get; set; }

    public DateTime LastResetSeasonQuests { get; set; }

    public DateTime LastResetSponsorQuests { get; set; }

    public DateTime LastResetReplaceCounter { get; set; }

    /// <summary>Seconds from the last reset to the next, as the other two.</summary>
    public int DailyQuestResetTime { get; set; }

    public int SeasonQuestResetTime { get; set; }

    public int SponsorQuestResetTime { get; set; }

    /// <summary>Gems for another quest in place of one.</summary>
    public int CurQuestReplaceCost { get; set; }

    /// <summary>How often an advert may still pay for it.</summary>
    public int CurQuestVideoReplacesAmount { get; set; }

    public void SetDefaultData()
    {
        ListAvailableQuests = [];
        DailyQuestsSlots = [];
        SeasonQuestsSlots = [];
        SponsorQuestsSlots = [];
        LastResetDailyQuests = LastResetSeasonQuests = LastResetSponsorQuests = LastResetReplaceCounter = DateTime.MinValue;
        DailyQuestResetTime = SeasonQuestResetTime = SponsorQuestResetTime = 0;
        CurQuestReplaceCost = CurQuestVideoReplacesAmount = 0;
    }
}
