namespace Kelthorn.Progression;

/// <summary>The player's saved quests.</summary>
public sealed class QuestsProfile
{
    /// <summary>Upcoming quests, in random order. The first one is assigned next.</summary>
    public List<QuestStorageData> ListAvailableQuests { get; set; } = [];

    public List<QuestSlotData> DailyQuestsSlots { get; set; } = [];

    public List<QuestSlotData> SeasonQuestsSlots { get; set; } = [];

    public List<QuestSlotData> SponsorQuestsSlots { get; set; } = [];

    public DateTime LastResetDailyQuests { get; set; }

    public DateTime LastResetSeasonQuests { get; set; }

    public DateTime LastResetSponsorQuests { get; set; }

    /// <summary>When <see cref="CurQuestReplaceCost"/> and <see cref="CurQuestVideoReplacesAmount"/> were last reset, in UTC.</summary>
    public DateTime LastResetReplaceCounter { get; set; }

    /// <summary>Time between the most recent daily quest reset and the next one, in seconds.</summary>
    public int DailyQuestResetTime { get; set; }

    /// <summary>Time between the most recent season quest reset and the next one, in seconds.</summary>
    public int SeasonQuestResetTime { get; set; }

    /// <summary>Time between the most recent advert quest reset and the next one, in seconds.</summary>
    public int SponsorQuestResetTime { get; set; }

    /// <summary>Current price of replacing a quest, in gems.</summary>
    public int CurQuestReplaceCost { get; set; }

    /// <summary>Number of quests that the player can still replace by watching an advert.</summary>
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
