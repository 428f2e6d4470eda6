using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Manages the player's quests, which only exist during a season, and the royal gifts. Victories fill a progress bar, and a full bar lets
/// the player open a royal gift. Only a few gifts are available until the next reset.
/// </summary>
public sealed class QuestManager : StrictSingleton<QuestManager>
{
    /// <summary>Time between checks for new quests and royal gifts, in seconds.</summary>
    private const float CheckInterval = 1;

    private static readonly QuestSectionControl[] sections = [new DailyQuestControl(), new SeasonQuestControl(), new SponsorQuestControl()];

    private float secondsUntilCheck;

    /// <summary>Raised when the royal gift progress bar changes or more royal gifts become available.</summary>
    public static event Action? RoyalGiftProgressChanged;

    /// <summary>Raised when a quest section, such as the daily quests, gets new quests or its slots change.</summary>
    public static event Action<QuestSectionType>? SectionReset;

    /// <summary>Whether the player has completed a quest since they last left the battle pass page.</summary>
    public static bool IsAnyQuestReached { get; set; }

    /// <summary>Whether the player can open a royal gift now.</summary>
    public static bool IsRoyalGiftReady => Profile.CurRoyalGiftAmount > 0 && Profile.CurRoyalGiftProgress >= Settings.RoyalGiftProgressBar;

    public static TimeSpan TimeToNextRoyalGift => Profile.RoyalQuestLastReset + TimeSpan.FromMinutes(Settings.RoyalGiftResetTimer) - TimeManager.UtcNow;

    /// <summary>Whether at least one new quest is available to replace one of the player's quests.</summary>
    public static bool HasAvailableQuests => GetPool().Count > 0;

    /// <summary>End of the current season, or null between seasons.</summary>
    internal static DateTime? SeasonEnd => BattlePassManager.CurrentSeasonSettings?.EndDate;

    private static ProfileData Profile => ProfileManager.Profile;

    private static QuestSettings Settings => SettingsProvider.GetQuestSettings();

    /// <summary>
    /// Advances the royal gift progress bar by a number of victories. Does nothing if no gifts are left until the next reset.
    /// </summary>
    public static void AddRoyalGiftProgress(int amount)
    {
        if (!ProfileManager.IsTutorialCompleted) return;
        RefillRoyalGifts();
        if (Profile.CurRoyalGiftAmount <= 0) return;

        Profile.CurRoyalGiftProgress = Math.Clamp(Profile.CurRoyalGiftProgress + amount, 0, Settings.RoyalGiftProgressBar);
        RoyalGiftProgressChanged.Raise();
    }

    public static List<QuestSlotData> GetSlots(QuestSectionType section) => GetSection(section).Slots;

    /// <summary>Returns all daily and season quest slots that contain a quest. Advert quests aren't included.</summary>
    public static IEnumerable<QuestSlotData> GetAllActiveQuest() =>
        Profile.QuestsProfile.DailyQuestsSlots.Concat(Profile.QuestsProfile.SeasonQuestsSlots).Where(static slot => !slot.isEmptySlot);

    /// <summary>Whether the player can use a quest slot. Some slots require the battle pass.</summary>
    public static bool IsSlotEligible(QuestSlotData slot) => slot.isFreeSlot || Profile.BattlePassProfile.CurrentSeason is { IsBattlePassPurchased: true };

    public static TimeSpan GetTimeLeftToReset(QuestSectionType section) => GetSection(section).GetTimeLeftToReset(TimeManager.Now);

    /// <summary>Whether the season ends before the section gets new quests.</summary>
    public static bool IsSeasonEnding(QuestSectionType section) => GetSection(section).IsSeasonEnding(TimeManager.Now);

    /// <summary>Adds progress to all of the player's quests of the given type. Called during a duel.</summary>
    public static void ReportQuestProgress(QuestType type, int amount)
    {
        if (!ProfileManager.IsTutorialCompleted || SeasonEnd is null) return;
        foreach (var section in sections) section.UpdateProgress(type, amount);
    }

    /// <summary>Replaces a quest with one of a different type, and saves the new quest together with the payment.</summary>
    /// <param name="section">Section that contains the quest.</param>
    /// <param name="type">Type of the quest to replace.</param>
    /// <param name="pay">Charges the price. Only called once a new quest has been found.</param>
    /// <returns>False if there is no season, the section doesn't contain the quest, or no other quest is available.</returns>
    public static bool ReplaceQuestInSection(QuestSectionType section, QuestType type, Action pay)
    {
        if (SeasonEnd is null || !GetSection(section).ReplaceQuest(type)) return false;
        pay();
        ProfileManager.AskForSave(withCloud: true);
        SectionReset.Raise(section);
        return true;
    }

    /// <summary>
    /// Replaces a quest for gems. Each replacement raises the price until the next daily reset. The caller must check that the player has
    /// enough gems.
    /// </summary>
    public static bool ReplaceQuestForGems(QuestSectionType section, QuestType type) => ReplaceQuestInSection(section, type, static () =>
    {
        int price = Profile.QuestsProfile.CurQuestReplaceCost;
        ProfileManager.SpendResource(ResourceType.Gems, price, new NewQuestSpendPlace());
        Profile.QuestsProfile.CurQuestReplaceCost = (int)(price * Settings.ReplaceCostMultiplier);
    });

    /// <summary>
    /// Replaces a quest after the player has watched an advert. Uses up one of the advert replacements until the next daily reset.
    /// </summary>
    public static bool ReplaceQuestForVideo(QuestSectionType section, QuestType type) =>
        ReplaceQuestInSection(section, type, static () => Profile.QuestsProfile.CurQuestVideoReplacesAmount--);

    /// <summary>Completes an advert quest after the player has watched its advert.</summary>
    /// <param name="index">The <see cref="QuestSlotData.indexADSQuest"/> of the quest's slot.</param>
    public static void CompleteSponsorQuest(int index)
    {
        ((SponsorQuestControl)GetSection(QuestSectionType.Sponsor)).CompleteAdsQuest(index);
        SectionReset.Raise(QuestSectionType.Sponsor);
    }

    /// <summary>Returns the number of quest types that the player could get in addition to their current quests.</summary>
    public static int GetCountAvailableQuests() => FindAvailableQuests().Count;

    /// <summary>
    /// Takes the next quest for the player from a shuffled list, or returns null if none is available. The list contains each available
    /// type once, and is refilled when it is empty.
    /// </summary>
    internal static QuestStorageData? TakeNextAvailableQuest()
    {
        var pool = GetPool();
        return pool.Count == 0 ? null : Settings.GetQuestByType(pool.PullOut(0).Type);
    }

    protected override void OnInit() => Object.MakePersistent();

    protected override void OnFrame()
    {
        secondsUntilCheck -= Time.Delta;
        if (secondsUntilCheck > 0 || !AppState.IsGameStarted || !ProfileManager.IsTutorialCompleted) return;

        secondsUntilCheck = CheckInterval;
        RefillRoyalGifts();
        if (SeasonEnd is not null) CheckQuests(TimeManager.Now);
    }

    private static QuestSectionControl GetSection(QuestSectionType section) => sections[(int)section];

    private static void CheckQuests(DateTime now)
    {
        foreach (var section in sections)
        {
            section.CompleteOverlimitQuests();
            if (!section.CheckReset(now)) continue;
            ProfileManager.AskForSave(withCloud: false);
            SectionReset.Raise(section.SectionType);
        }

        var quests = Profile.QuestsProfile;
        quests.LastResetReplaceCounter = TimeManager.ClampToNow(quests.LastResetReplaceCounter);
        if (TimeManager.UtcNow - quests.LastResetReplaceCounter < TimeSpan.FromMinutes(Settings.ResetTimer)) return;

        quests.LastResetReplaceCounter = TimeManager.UtcNow;
        quests.CurQuestReplaceCost = Settings.BaseReplaceCost;
        quests.CurQuestVideoReplacesAmount = Settings.RewardedVideoReplacesAmount;
    }

    private static List<QuestStorageData> GetPool()
    {
        var quests = Profile.QuestsProfile;
        if (quests.ListAvailableQuests.Count > 0) return quests.ListAvailableQuests;
        quests.ListAvailableQuests = FindAvailableQuests();
        quests.ListAvailableQuests.Shuffle();
        return quests.ListAvailableQuests;
    }

    private static List<QuestStorageData> FindAvailableQuests() =>
    [
        .. QuestStorageData.Convert(Settings.Quests)
            .Where(static quest => quest.CheckAvailability())
            .ExceptBy(GetAllActiveQuest().Select(static slot => slot.questStorageData!.Type), static quest => quest.Type),
    ];

    /// <summary>Makes all royal gifts available again if their reset is due. The progress bar doesn't change.</summary>
    private static void RefillRoyalGifts()
    {
        Profile.RoyalQuestLastReset = TimeManager.ClampToNow(Profile.RoyalQuestLastReset);
        if (TimeToNextRoyalGift > TimeSpan.Zero) return;

        Profile.RoyalQuestLastReset = TimeManager.UtcNow;
        Profile.CurRoyalGiftAmount = Settings.RoyalGiftAmount;
        ProfileManager.AskForSave(withCloud: false);
        RoyalGiftProgressChanged.Raise();
    }
}
