namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings for quests and royal gifts.</summary>
internal static class QuestFiles
{
    public static IEnumerable<(string, object)> All() =>
    [
        ("Meta/Quests/QuestSettings", new
        {
            _baseReplaceCost = 10,
            _replaceCostMultiplier = 2,
            _rewardedVideoReplacesAmount = 5,
            _resetTimer = 1440,
            _royalGiftResetTimer = 1200,
            _royalGiftName = "Royal",
            _royalGiftAmount = 3,
            _royalGiftProgressBar = 4,
            _QuestReward = Quests.Difficulties.Select(d => new { Difficulty = d, BattlePassExperience = Quests.PassExp[(int)d] }),
            _quests = Kinds(),
            _SectionQuestSettings = new[]
            {
                Section("Daily", Enum.GetValues<DayOfWeek>(), Quests.Daily),
                Section("Season", Quests.SeasonDays, Quests.Season),
                Section("Sponsor", Enum.GetValues<DayOfWeek>(), Quests.Sponsor),
            },
        }),
    ];

    private static IEnumerable<object> Kinds() =>
    [
        Counted("Headshots", Quests.HeadShots),
        Damage("AnyDamage", Quests.Hits),
        .. Quests.Heads.Select(h => Damage($"{h}Damage", Quests.HitsFor(h))),
        .. Quests.Heads.Select(h => Counted($"{h}Shot", Quests.Shots(h))),
        Counted("WatchAds", [1, 1, 1, 1]),
    ];

    /// <summary>Creates the settings for a quest type that counts events, such as headshots.</summary>
    /// <param name="type">Name of the quest type.</param>
    /// <param name="counts">Required number of events for each difficulty.</param>
    private static object Counted(string type, int[] counts) => Quest(type, counts.Select((count, i) => Goal(Quests.Difficulties[i], count, 0)));

    /// <summary>Creates the settings for a quest type that requires a certain amount of damage.</summary>
    /// <param name="type">Name of the quest type.</param>
    /// <param name="hits">Required damage for each difficulty, as a number of hits.</param>
    private static object Damage(string type, float[] hits) => Quest(type, hits.Select((h, i) => Goal(Quests.Difficulties[i], 0, h)));

    private static object Quest(string type, IEnumerable<object> goals) => new
    {
        Type = type,
        Title = $"quest_{type}",
        Description = $"quest_{type}",
        IconQuest = $"Quests/{type}",
        Difficulties = goals,
    };

    private static object Goal(QuestDifficulty difficulty, int count, float hits) =>
        new { Difficulty = difficulty, ProgressBar = count, ProgressBarMultiplier = hits };

    private static object Section(string type, DayOfWeek[] days, QuestSlot[] slots) => new
    {
        SectionType = type,
        Title = $"lbl_quests_{type.ToLowerInvariant()}",
        ListQuestSlots = slots.Select(s => new { IsFreeSlot = s.IsFree, DifficultySlot = s.Difficulty }),
        ListDayOfGenerationQuest = days,
        QuestsLimit = slots.Where(s => s.Limit > 0).Select(s => new { IsFreeSlot = s.IsFree, QuestDifficulty = s.Difficulty, s.Limit }),
    };
}
