using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

public static partial class ProfileManager
{
    private const int LastTutorStep = 9;

    /// <summary>Whether the player has done the tutorial, or is past the last step that matters.</summary>
    public static bool IsTutorialCompleted => Profile.CurrentTutorStep > LastTutorStep || Profile.IsTutorCompleted;

    /// <summary>Not before there is something to keep: a new player on a second machine must not replace the first one's copy.</summary>
    public static bool IsCloudSaveAllowed => Profile.IsBegun;

    public static void SetTutorialStep(int step) => Profile.CurrentTutorStep = step;

    public static void AdvanceTutorialStep() => GoOnInTutorial(static () => Profile.CurrentTutorStep++);

    public static void CompleteTutorial() => GoOnInTutorial(static () => Profile.IsTutorCompleted = true);

    /// <summary>Nothing on the highest level.</summary>
    public static void AddExperience(int amount)
    {
        if (Profile.PlayerLevel >= ConfigProvider.GetLevelExp().Count) return;
        Profile.PlayerExp += amount;
        AskForSave(withCloud: true);
        CheckLevelUp();
    }

    /// <summary>As many levels as the experience is enough for.</summary>
    public static void CheckLevelUp()
    {
        int last = ConfigProvider.GetLevelExp().Count;
        while (Profile.PlayerLevel < last && Profile.PlayerExp >= GetTotalExpForLevel(Profile.PlayerLevel + 1)) LevelUp();
    }

    /// <summary>What it takes to reach a level, from the beginning on.</summary>
    public static int GetTotalExpForLevel(int level) => ConfigProvider.GetLevelExp().Take(level).Sum();

    public static void LevelUp()
    {
        Profile.PlayerLevel++;
        AskForSave(withCloud: true);
        AnalyticsAggregator.SetUserProperty(AnalyticsUserProperty.PlayerLevel, $"{Profile.PlayerLevel}");
        AnalyticsAggregator.LogLevelUp(Profile.PlayerLevel);
    }

    public static void SetPlayerLevelReward(int level) => Profile.PlayerLevelReward = level;

    public static void AddEloPoints(int delta) => SetEloPoints(Profile.PointsELO + delta);

    public static void SetEloPoints(int points) => Profile.PointsELO = Math.Max(0, points);

    public static void PushWinResult(bool won) => Profile.WinResults = [.. Profile.WinResults[1..], won];

    public static void OpenArena(int arena)
    {
        if (!Profile.OpenedArenas.Contains(arena))
        {
            Profile.OpenedArenas.Add(arena);
            Profile.NewArenas.Add(arena);
        }
        ArenaOpened.Raise(arena);
    }

    public static void OpenMap(World world)
    {
        if (!Profile.OpenedMaps.Contains(world)) Profile.OpenedMaps.Add(world);
    }

    /// <summary>Everybody has at least what a new player has, also when that has grown since he was one.</summary>
    public static void GrantStartProfileContent()
    {
        var start = SettingsProvider.GetStartProfileSettings();
        foreach (var arrow in start.Arrows)
            if (GetArrowLevel(arrow) == 0) SetArrowLevel(arrow, 1);
        foreach (var world in start.Maps) OpenMap(world);
        Unlock(CustomizeItemType.Hat, start.Hats);
        Unlock(CustomizeItemType.Glasses, start.Glasses);
        Unlock(CustomizeItemType.Beard, start.Beards);
        Unlock(CustomizeItemType.Sticker, start.Stickers);
        Unlock(CustomizeItemType.Emoji, start.Emoji);
        Unlock(CustomizeItemType.Phrase, start.Phrases);
    }

    public static void ReshuffleBotNames(ProfileData p)
    {
        p.RndBotNames = [.. MathUtils.GetShuffledRange(ConfigProvider.GetBotNames().Length, 0)];
        p.CurrentBotName = 0;
    }

    /// <summary>Every name comes once before any comes again.</summary>
    public static string GetNextBotName()
    {
        string[] names = ConfigProvider.GetBotNames();
        if (Profile.CurrentBotName >= Profile.RndBotNames.Length || Profile.RndBotNames[Profile.CurrentBotName] >= names.Length) ReshuffleBotNames(Profile);
        string name = names[Profile.RndBotNames[Profile.CurrentBotName++]];
        AskForSave(withCloud: false);
        return name;
    }

    public static void PushHint(int hint, int[] previous) => Profile.HintStack = [.. previous, hint];

    /// <summary>What others complained about the player.</summary>
    /// <param name="reset">These are all that there are, not new ones.</param>
    public static void AddComplaint(ComplaintType kind, int count, bool reset)
    {
        int complaints = Profile.Complaints[(int)kind] = count + (reset ? 0 : Profile.Complaints[(int)kind]);
        AnalyticsAggregator.SetUserProperty(kind == ComplaintType.Flag ? AnalyticsUserProperty.ComplaintsFlag : AnalyticsUserProperty.ComplaintsName, $"{complaints}");
        if (complaints == SettingsProvider.GetBlockListSettings().GetComplaintsThreshold(kind))
            AnalyticsAggregator.LogUserBanned(kind, GetPlayerId(), Profile.PlayerName);
    }

    private static void GoOnInTutorial(Action go)
    {
        bool wasCompleted = IsTutorialCompleted;
        go();
        if (IsTutorialCompleted && !wasCompleted) TutorialCompleted.Raise();
    }

    private static void Unlock<T>(CustomizeItemType kind, IEnumerable<T> items) where T : struct, Enum
    {
        foreach (var item in items)
            if (Profile.CustomizationProfile.GetState(kind, Convert.ToInt32(item)) is { } state) state.Unlocked = true;
    }
}
