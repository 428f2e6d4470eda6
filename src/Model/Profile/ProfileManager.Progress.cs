using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

public static partial class ProfileManager
{
    /// <summary>Index of the last required tutorial step. The remaining steps teach the flag editor and can be done at any time.</summary>
    private const int LastTutorStep = 9;

    /// <summary>Whether the player has finished the tutorial, or at least its required steps.</summary>
    public static bool IsTutorialCompleted => Profile.CurrentTutorStep > LastTutorStep || Profile.IsTutorCompleted;

    /// <summary>
    /// Whether the profile may be saved to the cloud. This is only allowed once the player has made some progress. Otherwise, starting the
    /// game on a second machine would overwrite the existing copy.
    /// </summary>
    public static bool IsCloudSaveAllowed => Profile.IsBegun;

    public static void SetTutorialStep(int step) => Profile.CurrentTutorStep = step;

    public static void AdvanceTutorialStep() => ChangeTutorialProgress(static () => Profile.CurrentTutorStep++);

    public static void CompleteTutorial() => ChangeTutorialProgress(static () => Profile.IsTutorCompleted = true);

    /// <summary>Gives the player experience, and raises their level if they have enough. Does nothing at the highest level.</summary>
    public static void AddExperience(int amount)
    {
        if (Profile.PlayerLevel >= ConfigProvider.GetLevelExp().Count) return;
        Profile.PlayerExp += amount;
        AskForSave(withCloud: true);
        CheckLevelUp();
    }

    /// <summary>Raises the player's level as far as their experience allows.</summary>
    public static void CheckLevelUp()
    {
        int last = ConfigProvider.GetLevelExp().Count;
        while (Profile.PlayerLevel < last && Profile.PlayerExp >= GetTotalExpForLevel(Profile.PlayerLevel + 1)) LevelUp();
    }

    /// <summary>Returns the total experience needed to reach the given player level.</summary>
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

    /// <summary>
    /// Unlocks all arrows, worlds and customisation items that new players start with. Existing players also receive any that were added to
    /// the game later.
    /// </summary>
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

    /// <summary>Returns a name for a bot. No name is repeated until all of them have been used.</summary>
    public static string GetNextBotName()
    {
        string[] names = ConfigProvider.GetBotNames();
        if (Profile.CurrentBotName >= Profile.RndBotNames.Length || Profile.RndBotNames[Profile.CurrentBotName] >= names.Length)
            ReshuffleBotNames(Profile);
        string name = names[Profile.RndBotNames[Profile.CurrentBotName++]];
        AskForSave(withCloud: false);
        return name;
    }

    /// <summary>Saves the shuffled order of the loading hints and the position of the next hint.</summary>
    /// <param name="hint">Index of the next hint in <paramref name="previous"/>.</param>
    /// <param name="previous">All hint numbers, in shuffled order.</param>
    public static void PushHint(int hint, int[] previous) => Profile.HintStack = [.. previous, hint];

    /// <summary>Adds complaints from opponents about this player's name or flag to the profile.</summary>
    /// <param name="kind">Whether the complaints are about the name or the flag.</param>
    /// <param name="count">Number of complaints.</param>
    /// <param name="reset">Whether <paramref name="count"/> replaces the previous total rather than being added to it.</param>
    public static void AddComplaint(ComplaintType kind, int count, bool reset)
    {
        int total = count + (reset ? 0 : Profile.Complaints[(int)kind]);
        Profile.Complaints[(int)kind] = total;

        var property = kind == ComplaintType.Flag ? AnalyticsUserProperty.ComplaintsFlag : AnalyticsUserProperty.ComplaintsName;
        AnalyticsAggregator.SetUserProperty(property, $"{total}");
        if (total == SettingsProvider.GetBlockListSettings().GetComplaintsThreshold(kind))
            AnalyticsAggregator.LogUserBanned(kind, GetPlayerId(), Profile.PlayerName);
    }

    /// <summary>
    /// Runs an action that changes the tutorial progress. Raises <see cref="TutorialCompleted"/> if this completes the tutorial.
    /// </summary>
    private static void ChangeTutorialProgress(Action change)
    {
        bool wasCompleted = IsTutorialCompleted;
        change();
        if (IsTutorialCompleted && !wasCompleted) TutorialCompleted.Raise();
    }

    private static void Unlock<T>(CustomizeItemType kind, IEnumerable<T> items) where T : struct, Enum
    {
        foreach (var item in items)
            if (Profile.CustomizationProfile.GetState(kind, Convert.ToInt32(item)) is { } state) state.Unlocked = true;
    }
}
