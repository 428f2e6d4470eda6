using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Keeps the player's quests, and the royal gift: each won duel fills a bar, a full bar opens one gift, and after some hours there are new ones. It lives as long as
/// the game and looks once a second whether something begins anew. There are quests only while a season runs.
/// </summary>
public sealed class QuestManager : StrictSingleton<QuestManager>
{
    private const float Period = 1;

    private static readonly QuestSectionControl[] sections = [new DailyQuestControl(), new SeasonQuestControl(), new SponsorQuestControl()];

    private float untilCheck;

    /// <summary>The bar, or how many gifts are left.</summary>
    public static event Action? RoyalGiftProgressChanged;

    /// <summary>There are new quests, or other places for them.</summary>
    public static event Action<QuestSectionType>? SectionReset;

    /// <summary>The player has done one since he last looked at them.</summary>
    public static bool IsAnyQuestReached { get; set; }

    /// <summary>The bar is full, and there is a gift to open.</summary>
    public static bool IsRoyalGiftReady => Profile.CurRoyalGiftAmount > 0 && Profile.CurRoyalGiftProgress >= Settings.RoyalGiftProgressBar;

    public static TimeSpan TimeToNextRoyalGift => Profile.RoyalQuestLastReset + TimeSpan.FromMinutes(Settings.RoyalGiftResetTimer) - TimeManager.UtcNow;

    /// <summary>There is another quest to take the place of one.</summary>
    public static bool HasAvailableQuests => GetPool().Count > 0;

    /// <summary>Nothing while no season runs.</summary>
    internal static DateTime? SeasonEnd => BattlePassManager.CurrentSeasonSettings?.EndDate;

    private static ProfileData Profile => ProfileManager.Profile;

    private static QuestSettings Settings => SettingsProvider.GetQuestSettings();

    /// <summary>Nothing while there is no gift to win.</summary>
    public static void AddRoyalGiftProgress(int amount)
    {
        if (!ProfileManager.IsTutorialCompleted) return;
        Refill();
        if (Profile.CurRoyalGiftAmount <= 0) return;
        Profile.CurRoyalGiftProgress = Math.Clamp(Profile.CurRoyalGiftProgress + amount, 0, Settings.RoyalGiftProgressBar);
        RoyalGiftProgressChanged.Raise();
    }

    public static List<QuestSlotData> GetSlots(QuestSectionType section) => Get(section).Slots;

    /// <summary>Those that are done by playing.</summary>
    public static IEnumerable<QuestSlotData> GetAllActiveQuest() =>
        Profile.QuestsProfile.DailyQuestsSlots.Concat(Profile.QuestsProfile.SeasonQuestsSlots).Where(static slot => !slot.isEmptySlot);

    /// <summary>Some places are for owners of the battle pass.</summary>
    public static bool IsSlotEligible(QuestSlotData slot) => slot.isFreeSlot || Profile.BattlePassProfile.CurrentSeason is { IsBattlePassPurchased: true };

    public static TimeSpan GetTimeLeftToReset(QuestSectionType section) => Get(section).GetTimeLeftToReset(TimeManager.Now);

    /// <summary>Until the season is over there are no new quests.</summary>
    public static bool IsSeasonEnding(QuestSectionType section) => Get(section).IsSeasonEnding(TimeManager.Now);

    /// <summary>Something was done in a duel.</summary>
    public static void ReportQuestProgress(QuestType type, int amount)
    {
        if (!ProfileManager.IsTutorialCompleted || SeasonEnd is null) return;
        foreach (var section in sections) section.UpdateProgress(type, amount);
    }

    /// <summary>Another quest in place of one. It is drawn first and paid then, in one step.</summary>
    /// <param name="pay">Takes what it costs.</param>
    /// <returns>Nothing is paid if the quest or its season isn't there any more, or there is no other.</returns>
    public static bool ReplaceQuestInSection(QuestSectionType section, QuestType type, Action pay)
    {
        if (SeasonEnd is null || !Get(section).ReplaceQuest(type)) return false;
        pay();
        ProfileManager.AskForSave(withCloud: true);
        SectionReset.Raise(section);
        return true;
    }

    /// <summary>Each time it costs more, until the day is over. Whoever calls this has asked whether there are so many gems.</summary>
    public static bool ReplaceQuestForGems(QuestSectionType section, QuestType type) => ReplaceQuestInSection(section, type, static () =>
    {
        int price = Profile.QuestsProfile.CurQuestReplaceCost;
        ProfileManager.SpendResource(ResourceType.Gems, price, new NewQuestSpendPlace());
        Profile.QuestsProfile.CurQuestReplaceCost = (int)(price * Settings.ReplaceCostMultiplier);
    });

    /// <summary>For an advert that was watched.</summary>
    public static bool ReplaceQuestForVideo(QuestSectionType section, QuestType type) =>
        ReplaceQuestInSection(section, type, static () => Profile.QuestsProfile.CurQuestVideoReplacesAmount--);

    /// <inheritdoc cref="SponsorQuestControl.CompleteAdsQuest"/>
    public static void CompleteSponsorQuest(int index)
    {
        ((SponsorQuestControl)Get(QuestSectionType.Sponsor)).CompleteAdsQuest(index);
        SectionReset.Raise(QuestSectionType.Sponsor);
    }

    /// <summary>How many kinds the player could get besides those that he has.</summary>
    public static int GetCountAvailableQuests() => FindAvailableQuests().Count;

    /// <summary>Every kind comes once before any comes again.</summary>
    internal static QuestStorageData? TakeNextAvailableQuest()
    {
        var pool = GetPool();
        return pool.Count == 0 ? null : Settings.GetQuestByType(pool.PullOut(0).Type);
    }

    protected override void OnInit() => Object.Keep();

    protected override void OnFrame()
    {
        untilCheck -= Time.Delta;
        if (untilCheck > 0 || !AppState.IsGameStarted || !ProfileManager.IsTutorialCompleted) return;
        untilCheck = Period;
        Refill();
        if (SeasonEnd is not null) CheckQuests(TimeManager.Now);
    }

    private static QuestSectionControl Get(QuestSectionType section) => sections[(int)section];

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
        (quests.CurQuestReplaceCost, quests.CurQuestVideoReplacesAmount) = (Settings.BaseReplaceCost, Settings.RewardedVideoReplacesAmount);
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
        [.. QuestStorageData.Convert(Settings.Quests).Where(static quest => quest.CheckAvailability()).ExceptBy(GetAllActiveQuest().Select(static slot => slot.questStorageData!.Type), static quest => quest.Type)];

    /// <summary>If it is time, there are as many gifts as at first. The bar stays as it is.</summary>
    private static void Refill()
    {
        Profile.RoyalQuestLastReset = TimeManager.ClampToNow(Profile.RoyalQuestLastReset);
        if (TimeToNextRoyalGift > TimeSpan.Zero) return;
        (Profile.RoyalQuestLastReset, Profile.CurRoyalGiftAmount) = (TimeManager.UtcNow, Settings.RoyalGiftAmount);
        ProfileManager.AskForSave(withCloud: false);
        RoyalGiftProgressChanged.Raise();
    }
}
