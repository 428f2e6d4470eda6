using System.Globalization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>What can be told.</summary>
public sealed partial class AnalyticsAggregator
{
    public static void LogCoreBattleStart(BattleEventFields battle) => LogEvent(AnalyticsEventType.CoreBattleStart, Describe(battle));

    public static void LogConcedeBattle(BattleEventFields battle) => LogEvent(AnalyticsEventType.ConcedeBattle, Describe(battle));

    public static void LogOpponentDisconnected(BattleEventFields battle) => LogEvent(AnalyticsEventType.OpponentDisconnected, Describe(battle));

    public static void LogOpponentConcedeBattle(BattleEventFields battle) => LogEvent(AnalyticsEventType.OpponentConcedeBattle, Describe(battle));

    public static void LogOpponentReplacedByBot(BattleEventFields battle) => LogEvent(AnalyticsEventType.OpponentReplacedByBot, Describe(battle));

    public static void LogCoreBattleFinish(BattleEventFields battle, BattleOutcome outcome) => LogEvent(
        AnalyticsEventType.CoreBattleFinish,
        [
            .. Describe(battle), ("win_status", outcome.WinStatus), ("replaced_by_bot", outcome.ReplacedByBot), ("arrows_usage", outcome.ArrowsUsage),
            ("opponent_stats", outcome.OpponentStats), ("battle_time", outcome.BattleTime == -1 ? "FAIL" : outcome.BattleTime),
        ]);

    /// <param name="giftName">Of the gift that was won: "0" after a defeat, "-1" if there was no place for one.</param>
    public static void LogWinScreen(BattleEventFields battle, bool won, int gold, int experience, string giftName, int giftLevel, int eloPoints, long battleTime) => LogEvent(
        AnalyticsEventType.WinScreen,
        [
            .. Describe(battle), ("win_status", won), ("gold_received", gold), ("exp_received", experience), ("gift_name", giftName), ("gift_level", giftLevel),
            ("elo_points", eloPoints), ("battle_time", battleTime == -1 ? "FAIL" : battleTime),
        ]);

    /// <summary>Once, when the battles that don't count for the rating are over.</summary>
    public static void LogFirstRating()
    {
        var profile = ProfileManager.Profile;
        if (profile.NumOfPlayedBattles != SettingsProvider.GetMatchMakingSettings().ELOfreeBattles) return;
        LogEvent(
            AnalyticsEventType.EloRatingChanged, ("elo_rating", profile.PointsELO), ("wins", profile.NumOfWonBattle),
            ("loses", profile.NumOfPlayedBattles - profile.NumOfWonBattle));
    }

    public static void LogOpponentSearch(int arenaId) => LogEvent(AnalyticsEventType.OpponentSearch, ("arena_id", arenaId));

    public static void LogOpponentFound(string opponentId, int elo, int strength, bool bot) => LogEvent(
        AnalyticsEventType.OpponentFound, ("opponent_id", opponentId), ("opponent_elo", elo), ("opponent_strength", strength), ("bot", bot));

    public static void LogCancelSearch(int arenaId) => LogEvent(AnalyticsEventType.CancelSearch, ("arena_id", arenaId));

    public static void LogCurrencyCollected(ResourceType type, int amount, ResourceGainSource source) =>
        LogEvent(AnalyticsEventType.CurrencyCollected, ("type", type), ("value", amount), ("source", source));

    /// <summary>For a card that improves an arrow; nothing for other resources.</summary>
    public static void LogArrowResourcesCollected(ResourceType type, int amount)
    {
        if (ConfigProvider.GetCloudArrowConfig().GetArrowType(SettingsProvider.GetArrowTypeOfResourceType(type)) is { } arrow)
            LogEvent(arrow.AnalyticsResourceEventName, ("value", amount));
    }

    /// <summary>For a card that improves other gear.</summary>
    public static void LogUpgradeResourcesCollected(ResourceType type, int amount)
    {
        if (SettingsProvider.GetUpgradeItemTypeOfResourceType(type) is { } item)
            LogEvent(SettingsProvider.GetUpgradeDataSettings(item).AnalyticsEventName, ("value", amount));
    }

    public static void LogCurrencySpent(ResourceType type, int amount, string itemId) =>
        LogEvent(AnalyticsEventType.CurrencySpent, ("type", type), ("value", amount), ("item_id", itemId));

    /// <param name="received">When the player got it.</param>
    public static void LogQuestDone(QuestDifficulty difficulty, QuestType quest, int experience, DateTime received) => LogEvent(
        AnalyticsEventType.QuestDone, ("difficulty", difficulty), ("quest_id", quest), ("quest_exp", experience),
        ("quest_date", received.ToString("yyyy-M-d", CultureInfo.InvariantCulture)));

    public static void LogQuestReplacement(QuestType old, QuestType next) =>
        LogEvent(AnalyticsEventType.QuestReplacement, ("old_quest_id", old), ("new_quest_id", next));

    /// <param name="paid">What the new level has cost.</param>
    public static void LogItemUpgraded(Upgrade upgrade, UpgradeLevel paid) => LogEvent(
        AnalyticsEventType.ItemUpgraded, ("item_level", upgrade.Level), ("coins_spend", paid.CoinsCost), ("resource_spent", paid.CorrespondingResourceCost),
        ("resource_type", upgrade.Material), ("item", upgrade.Item));

    public static void LogLevelUp(int level) => LogEvent(AnalyticsEventType.LevelUp, ("level", level));

    /// <param name="currentLevel">Of the season that runs, which needn't be the one that has gone up.</param>
    public static void LogBpLevelUp(int level, int currentLevel, BpStatType method)
    {
        SetUserProperty(AnalyticsUserProperty.BpLevel, $"{currentLevel}");
        LogEvent(AnalyticsEventType.BpLvlUp, ("level", level), ("method", method));
    }

    public static void LogBpRewardGained(int level, bool isPaid) => LogEvent(AnalyticsEventType.BpRewardGained, ("level", level), ("type", isPaid ? "paid" : "free"));

    /// <param name="isOwner">He has a pass of the season that runs.</param>
    public static void LogBpPurchased(bool isPremium, bool wasBasePurchased, bool isOwner)
    {
        SetUserProperty(AnalyticsUserProperty.BattlePassOwner, $"{isOwner}");
        if (isPremium && wasBasePurchased) LogEvent(AnalyticsEventType.BpUpgrade);
        else LogEvent(AnalyticsEventType.BpPaidActive, ("bp_type", isPremium ? "premium" : "classic"));
    }

    public static void LogLevelUpRewardGained(int level, string rewardId) =>
        LogEvent(AnalyticsEventType.LevelUpRewardGained, ("level", level), ("reward_id", rewardId));

    public static void LogChestGained(ChestType type, int count, ChestGainSource source) => LogEvent(
        AnalyticsEventType.ChestGained, ("chest_id", $"{type}"), ("placement", $"{source}".ToSnakeCase()!), ("chests_number", count));

    public static void LogChestOpened(ChestSettings chest) => LogEvent(AnalyticsEventType.ChestOpened, ("chest_id", $"{chest.Type}"), ("chest_price", chest.Price));

    /// <summary>Out of a chest.</summary>
    /// <param name="inDust">The player had it already.</param>
    public static void LogCustomizationItemGained(CustomizationItemData item, bool inDust) => LogEvent(
        AnalyticsEventType.CustomizationItemGained, ("type", $"{item.CustomizationItemType}"), ("id", item.Name), ("rarity", $"{item.Rarity}"), ("in_dust", inDust));

    /// <summary>The archer wears another hat, glasses, beard or bow.</summary>
    public static void LogSkinChanged(CustomizeItemType kind, int id) => LogEvent(Enum.Parse<AnalyticsEventType>($"Skin{kind}Changed"), ("item_id", id));

    public static void LogSkinFlagChanged() => LogEvent(AnalyticsEventType.SkinFlagChanged);

    public static void LogGiftTimerStart(GiftParams gift) => LogEvent(AnalyticsEventType.GiftTimerStart, ("gift_name", gift.Name!), ("gift_level", gift.Level));

    /// <param name="gems">What the player has paid; 0 for an advert.</param>
    public static void LogGiftTimerReduce(GiftParams gift, int gems) => LogEvent(
        AnalyticsEventType.GiftTimerReduce, ("reduce_type", gems > 0 ? "gems" : "video"), ("gem_value", gems), ("gift_name", gift.Name!), ("gift_level", gift.Level));

    /// <summary>The player complains about his rival.</summary>
    public static void LogComplaintSent(ComplaintType type, string userId, string userName) =>
        LogEvent(AnalyticsEventType.ComplaintSent, ("type", type), ("user_id", userId), ("user_name", userName));

    /// <summary>The player doesn't want to hear his rival.</summary>
    public static void LogMuteTextOrEmoji() => LogEvent(AnalyticsEventType.MuteTextOrEmoji);

    public static void LogUserBanned(ComplaintType kind, string userId, string userName) =>
        LogEvent(AnalyticsEventType.UserBanned, ("value", kind), ("user_id", userId), ("user_name", userName));

    public static void LogTutorialBattleStart() => LogEvent(AnalyticsEventType.TutorialBattleStart);

    public static void LogTutorialBattleFinish() => LogEvent(AnalyticsEventType.TutorialBattleFinish);

    /// <param name="world">Of the battle in which the player looked round.</param>
    public static void LogMagnifierUsed(World world) => LogEvent(AnalyticsEventType.MagnifierUsed, ("map_id", world));

    /// <param name="inMenu">Else in a battle.</param>
    public static void LogSettingsOpen(bool inMenu) => LogEvent(AnalyticsEventType.SettingsOpen, ("type", inMenu ? "menu" : "battle"));

    /// <summary>Which doors players go through.</summary>
    public static void LogUiTestResult(MenuButtonClickId icon) => LogEvent(AnalyticsEventType.UiTestResult, ("experiment_id", "menu_doors"), ("icon", icon));

    public static void LogFreeRewardGained(int level, string rewardId) => LogEvent(AnalyticsEventType.FreeRewardGained, ("reward_level", level), ("reward_id", rewardId));

    public static void LogAdLoaded(AdType type) => LogEvent(AnalyticsEventType.AdLoaded, ("ad_type", NameOf(type)));

    public static void LogAdRequest(AdType type, AdPlacement placement) => LogEvent(AnalyticsEventType.AdRequest, ("ad_type", type), ("placement", placement));

    public static void LogAdLoadError(AdType type, string code, string message, string adUnitId) =>
        LogAdError("load", type, AdPlacement.None, code, message, adUnitId, "Impression event not received");

    public static void LogAdShowError(AdType type, AdPlacement placement, string code, string message, string adUnitId, string adSource) =>
        LogAdError("show", type, placement, code, message, adUnitId, adSource);

    /// <param name="count">How many errors there were before an advert was seen.</param>
    public static void LogAdFailRetry(AdType type, AdPlacement placement, int count) => LogEvent(
        AnalyticsEventType.AdFailRetry, ("ad_type", NameOf(type)), ("placement", placement), ("error_count", count));

    public static void LogAdRewardVideoView(AdPlacement placement, string adSource) =>
        LogEvent(AnalyticsEventType.AdRewardVideoView, ("placement", placement), ("ad_source_name", adSource));

    public static void LogAdInterstitialVideoView(AdPlacement placement, string adSource) =>
        LogEvent(AnalyticsEventType.AdInterstitialVideoView, ("placement", placement), ("ad_source_name", adSource));

    public static void LogLanguageStatusChanged(LangType former, LangType language) => LogEvent(
        AnalyticsEventType.LanguageStatusChanged, ("previous_language", $"{former}".ToLowerInvariant()), ("new_language", $"{language}".ToLowerInvariant()));

    public static void LogMusicStatusChanged(bool former, bool isOn) => LogSwitch(AnalyticsEventType.MusicStatusChanged, former, isOn);

    public static void LogSoundStatusChanged(bool former, bool isOn) => LogSwitch(AnalyticsEventType.SoundStatusChanged, former, isOn);

    public static void LogFpsStatusChanged(int former, int frameRate) => LogEvent(AnalyticsEventType.FpsStatusChanged, ("previous_status", former), ("new_status", frameRate));

    public static void LogNameChangeApply(string former, string name) => LogEvent(AnalyticsEventType.NameChangeApply, ("previous_name", former), ("new_name", name));

    /// <summary>The player has chosen a place for a second copy of his progress, or gives it up.</summary>
    public static void LogSignInStatusChanged(bool isSignedIn) => LogEvent(
        AnalyticsEventType.SignInStatusChanged, ("previous_status", isSignedIn ? "off" : "on"), ("new_status", isSignedIn ? "on" : "off"), ("service", "folder"));

    public static void LogPushStatusChanged(bool isOn) => LogEvent(AnalyticsEventType.PushStatusChanged, ("status", isOn ? "On" : "Off"));

    /// <summary>The player has clicked a call.</summary>
    public static void LogPushOpen() => LogEvent(AnalyticsEventType.PushOpen);

    private static void LogSwitch(AnalyticsEventType type, bool former, bool isOn) =>
        LogEvent(type, ("previous_status", former ? "on" : "off"), ("new_status", isOn ? "on" : "off"));

    private static (string Name, object Value)[] Describe(BattleEventFields battle) =>
    [
        ("opponent_id", battle.OpponentId), ("opponent_elo", battle.OpponentElo), ("opponent_strength", battle.OpponentStrength), ("bot", battle.Bot),
        ("first_turn", battle.FirstTurn), ("arena_id", battle.ArenaId), ("map_id", battle.MapId), ("quiver_id", battle.QuiverId),
        ("opponent_quiver_id", battle.OpponentQuiverId), ("opponent_arena_id", battle.OpponentArenaId), ("battle_id", battle.BattleId),
    ];

    private static void LogAdError(string errorType, AdType type, AdPlacement placement, string code, string message, string adUnitId, string adSource) => LogEvent(
        AnalyticsEventType.AdError, ("ad_type", NameOf(type)), ("placement", placement), ("error_code", code), ("error_message", message), ("ad_unit_id", adUnitId),
        ("error_type", errorType), ("ad_source_name", adSource));

    private static string NameOf(AdType type) => type.ToString().ToLowerInvariant();
}
