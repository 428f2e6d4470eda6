namespace Kelthorn.Services;

/// <summary>Analytics counters from the first version of the profile. They are still saved, but no longer used.</summary>
public sealed class OldAnalyticsData
{
    public bool IsAnalyticsInited { get; set; }

    public Dictionary<OldSubStepEventType, bool> SubStepChecksInThisSession { get; set; } = [];

    public Dictionary<OldWinRateType, OldWinRateCounter> WinRateCounters { get; set; } = [];

    public int GameLaunchedCounter { get; set; }

    public DateTime LastSessionPause { get; set; }

    public DateTime LastLaunchDay { get; set; }

    public DateTime ContinueSession { get; set; }

    public TimeSpan ActualSessionDuration { get; set; }

    public int RoundsPerSession { get; set; }

    public int SessionsPerDay { get; set; }

    public int RoundsPerDay { get; set; }

    public bool IsTutorCompletedInThisSession { get; set; }

    public bool IsTutorCompletedInThisDay { get; set; }

    public bool IsFirstClickOnBattleButton { get; set; }

    public int RoyalProgressBarFillingsPerDay { get; set; }

    public int QuestProgressBarFillingsPerDay { get; set; }

    public int RoyalRewardsPerDay { get; set; }

    public int QuestRewardsPerDay { get; set; }
}

public sealed class OldWinRateCounter
{
    public int rounds { get; set; }

    public int wins { get; set; }

    public OldWinRateType type { get; set; }
}

public enum OldSubStepEventType
{
    tutor_sub_step_1_begin = 0,
    tutor_sub_step_2_begin = 1,
    tutor_sub_step_3_begin = 2,
    tutor_sub_step_4_begin = 3,
    tutor_sub_step_5_begin = 4,
    tutor_sub_step_6_begin = 5,
    tutor_sub_step_7_begin = 6,
    tutor_sub_step_8_begin = 7,
    tutor_sub_step_9_begin = 8,
    tutor_sub_step_10_begin = 9,
    tutor_sub_step_11_begin = 10,
    tutor_sub_step_12_begin = 11,
    tutor_sub_step_13_begin = 12,
    tutor_sub_step_14_begin = 13,
    tutor_sub_step_15_begin = 14,
    tutor_sub_step_16_begin = 15,
    tutor_sub_step_17_begin = 16,
    tutor_sub_step_18_begin = 17,
    tutor_sub_step_19_begin = 18,
    tutor_sub_step_20_begin = 19,
    tutor_sub_step_21_begin = 20,
    tutor_sub_step_22_begin = 21,
}

public enum OldWinRateType
{
    win_rate_vs_player = 0,
    win_rate_vs_player_first_turn = 1,
    win_rate_vs_easy_bot = 2,
    win_rate_vs_medium_bot = 3,
    win_rate_vs_hard_bot = 4,
    win_rate_vs_easy_bot_swamp = 5,
    win_rate_vs_medium_bot_swamp = 6,
    win_rate_vs_hard_bot_swamp = 7,
    win_rate_vs_easy_bot_castle = 8,
    win_rate_vs_medium_bot_castle = 9,
    win_rate_vs_hard_bot_castle = 10,
    win_rate_vs_easy_bot_vulcan = 11,
    win_rate_vs_medium_bot_vulcan = 12,
    win_rate_vs_hard_bot_vulcan = 13,
    win_rate_vs_easy_bot_ice = 14,
    win_rate_vs_medium_bot_ice = 15,
    win_rate_vs_hard_bot_ice = 16,
}
