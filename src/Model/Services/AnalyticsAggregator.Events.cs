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
            .. Describe(battle),
            ("win_status", outcome.WinStatus),
            ("replaced_by_bot", outcome.ReplacedByBot),
            ("arrows_usage", outcome.ArrowsUsage),
            ("opponent_stats", outcome.OpponentStats),
            ("battle_time", outcome.BattleTime == -1 ? "FAIL" : outcome.BattleTime),
        ]);

    /// <summary>Reports that the result page has been shown after a battle.</summary>
    /// <param name="battle">Details of the battle.</param>
    /// <param name="won">Whether the player won.</param>
    /// <param name="gold">Number of coins that the player received.</param>
    /// <param name="experience">Experience that the player received.</param>
    /// <param name="giftName">
    /// Name of the gift that the player won, "0" after a defeat, or "-1" if there was no free slot for a gift.
    /// </param>
    /// <param name="giftLevel">Arena in which the gift was won, 0 after a defeat, or -1 if there was no free slot.</param>
    /// <param name="eloPoints">Change in the player's rating.</param>
    /// <param name="battleTime">Duration of the battle in milliseconds, or -1 if it wasn't measured.</param>
    public static void LogWinScreen(
        BattleEventFields battle, bool won, int gold, int experience, string giftName, int giftLevel, int eloPoints, long battleTime) => LogEvent(
        AnalyticsEventType.WinScreen,
        [
            .. Describe(battle),
            ("win_status", won),
            ("gold_received", gold),
            ("exp_received", experience),
            ("gift_name", giftName),
            ("gift_level", giftLevel),
            ("elo_points", eloPoints),
            ("battle_time", battleTime == -1 ? "FAIL" : battleTime),
        ]);

    /// <summary>Reports a new player's rating if they have just completed their final unrated battle. Otherwise does nothing.</summary>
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

    /// <summary>Reports that the player has received upgrade cards for an arrow. Does nothing for other resources.</summary>
    public static void LogArrowResourcesCollected(ResourceType type, int amount)
    {
        if (ConfigProvider.GetCloudArrowConfig().GetArrowType(SettingsProvider.GetArrowTypeOfResourceType(type)) is { } arrow)
            LogEvent(arrow.AnalyticsResourceEventName, ("value", amount));
    }

    /// <summary>
    /// Reports that the player has received upgrade cards for the bow, flag, heart or shield. Does nothing for other resources.
    /// </summary>
    public static void LogUpgradeResourcesCollected(ResourceType type, int amount)
    {
        if (SettingsProvider.GetUpgradeItemTypeOfResourceType(type) is { } item)
            LogEvent(SettingsProvider.GetUpgradeDataSettings(item).AnalyticsEventName, ("value", amount));
    }

    public static void LogCurrencySpent(ResourceType type, int amount, string itemId) =>
        LogEvent(AnalyticsEventType.CurrencySpent, ("type", type), ("value", amount), ("item_id", itemId));

    /// <summary>Reports that the player has completed a quest.</summary>
    /// <param name="difficulty">Difficulty of the quest.</param>
    /// <param name="quest">Type of the quest.</param>
    /// <param name="experience">Experience that the player received for the quest.</param>
    /// <param name="receivedAt">When the quest was assigned to the player.</param>
    public static void LogQuestDone(QuestDifficulty difficulty, QuestType quest, int experience, DateTime receivedAt) => LogEvent(
        AnalyticsEventType.QuestDone, ("difficulty", difficulty), ("quest_id", quest), ("quest_exp", experience),
        ("quest_date", receivedAt.ToString("yyyy-M-d", CultureInfo.InvariantCulture)));

    public static void LogQuestReplacement(QuestType old, QuestType next) =>
        LogEvent(AnalyticsEventType.QuestReplacement, ("old_quest_id", old), ("new_quest_id", next));

    /// <summary>Reports that the player has upgraded an item, including the cost.</summary>
    /// <param name="upgrade">The upgraded item, already at its new level.</param>
    /// <param name="newLevel">Settings of the new level, including its cost.</param>
    public static void LogItemUpgraded(Upgrade upgrade, UpgradeLevel newLevel) => LogEvent(
        AnalyticsEventType.ItemUpgraded,
        ("item_level", upgrade.Level),
        ("coins_spend", newLevel.CoinsCost),
        ("resource_spent", newLevel.CorrespondingResourceCost),
        ("resource_type", upgrade.Card),
        ("item", upgrade.Item));

    public static void LogLevelUp(int level) => LogEvent(AnalyticsEventType.LevelUp, ("level", level));

    /// <summary>Reports a new level in the battle pass.</summary>
    /// <param name="level">The new level.</param>
    /// <param name="currentSeasonLevel">The player's level in the current season. The new level may belong to an earlier season.</param>
    /// <param name="method">How the player reached the level.</param>
    public static void LogBpLevelUp(int level, int currentSeasonLevel, BpStatType method)
    {
        SetUserProperty(AnalyticsUserProperty.BpLevel, $"{currentSeasonLevel}");
        LogEvent(AnalyticsEventType.BpLvlUp, ("level", level), ("method", method));
    }

    public static void LogBpRewardGained(int level, bool isPaid) =>
        LogEvent(AnalyticsEventType.BpRewardGained, ("level", level), ("type", isPaid ? "paid" : "free"));

    /// <summary>Reports that the player has bought or upgraded a battle pass.</summary>
    /// <param name="isPremium">Whether the player bought the premium pass rather than the classic one.</param>
    /// <param name="wasBasePurchased">Whether the player already had the classic pass of the same season.</param>
    /// <param name="ownsCurrentPass">Whether the player has a pass for the current season.</param>
    public static void LogBpPurchased(bool isPremium, bool wasBasePurchased, bool ownsCurrentPass)
    {
        SetUserProperty(AnalyticsUserProperty.BattlePassOwner, $"{ownsCurrentPass}");
        if (isPremium && wasBasePurchased) LogEvent(AnalyticsEventType.BpUpgrade);
        else LogEvent(AnalyticsEventType.BpPaidActive, ("bp_type", isPremium ? "premium" : "classic"));
    }

    public static void LogLevelUpRewardGained(int level, string rewardId) =>
        LogEvent(AnalyticsEventType.LevelUpRewardGained, ("level", level), ("reward_id", rewardId));

    public static void LogChestGained(ChestType type, int count, ChestGainSource source) => LogEvent(
        AnalyticsEventType.ChestGained, ("chest_id", $"{type}"), ("placement", $"{source}".ToSnakeCase()!), ("chests_number", count));

    public static void LogChestOpened(ChestSettings chest) =>
        LogEvent(AnalyticsEventType.ChestOpened, ("chest_id", $"{chest.Type}"), ("chest_price", chest.Price));

    /// <summary>Reports that the player has received a customisation item from a chest.</summary>
    /// <param name="item">The item.</param>
    /// <param name="receivedDust">Whether the player already had the item and received dust instead.</param>
    public static void LogCustomizationItemGained(CustomizationItemData item, bool receivedDust) => LogEvent(
        AnalyticsEventType.CustomizationItemGained,
        ("type", $"{item.CustomizationItemType}"),
        ("id", item.Name),
        ("rarity", $"{item.Rarity}"),
        ("in_dust", receivedDust));

    /// <summary>Reports that the player has changed the archer's hat, glasses, beard or bow.</summary>
    public static void LogSkinChanged(CustomizeItemType kind, int id) =>
        LogEvent(Enum.Parse<AnalyticsEventType>($"Skin{kind}Changed"), ("item_id", id));

    public static void LogSkinFlagChanged() => LogEvent(AnalyticsEventType.SkinFlagChanged);

    public static void LogGiftTimerStart(GiftParams gift) =>
        LogEvent(AnalyticsEventType.GiftTimerStart, ("gift_name", gift.Name!), ("gift_level", gift.Level));

    /// <summary>Reports that the player has shortened the time until a gift can be opened.</summary>
    /// <param name="gift">The gift.</param>
    /// <param name="gems">Number of gems that the player paid, or 0 if they watched an advert.</param>
    public static void LogGiftTimerReduce(GiftParams gift, int gems) => LogEvent(
        AnalyticsEventType.GiftTimerReduce,
        ("reduce_type", gems > 0 ? "gems" : "video"),
        ("gem_value", gems),
        ("gift_name", gift.Name!),
        ("gift_level", gift.Level));

    /// <summary>Reports that the player has complained about an opponent.</summary>
    public static void LogComplaintSent(ComplaintType type, string userId, string userName) =>
        LogEvent(AnalyticsEventType.ComplaintSent, ("type", type), ("user_id", userId), ("user_name", userName));

    /// <summary>Reports that the player has muted the opponent in the chat.</summary>
    public static void LogMuteTextOrEmoji() => LogEvent(AnalyticsEventType.MuteTextOrEmoji);

    public static void LogUserBanned(ComplaintType kind, string userId, string userName) =>
        LogEvent(AnalyticsEventType.UserBanned, ("value", kind), ("user_id", userId), ("user_name", userName));

    public static void LogTutorialBattleStart() => LogEvent(AnalyticsEventType.TutorialBattleStart);

    public static void LogTutorialBattleFinish() => LogEvent(AnalyticsEventType.TutorialBattleFinish);

    /// <summary>Reports that the player has used the zoom button in a battle.</summary>
    public static void LogMagnifierUsed(World world) => LogEvent(AnalyticsEventType.MagnifierUsed, ("map_id", world));

    /// <summary>Reports that the player has opened the settings, either in the menus or during a battle.</summary>
    public static void LogSettingsOpen(bool inMenu) => LogEvent(AnalyticsEventType.SettingsOpen, ("type", inMenu ? "menu" : "battle"));

    /// <summary>Reports that the player has clicked a button on the home page.</summary>
    public static void LogUiTestResult(MenuButtonClickId button) =>
        LogEvent(AnalyticsEventType.UiTestResult, ("experiment_id", "menu_doors"), ("icon", button));

    public static void LogFreeRewardGained(int level, string rewardId) =>
        LogEvent(AnalyticsEventType.FreeRewardGained, ("reward_level", level), ("reward_id", rewardId));

    public static void LogAdLoaded(AdType type) => LogEvent(AnalyticsEventType.AdLoaded, ("ad_type", GetName(type)));

    public static void LogAdRequest(AdType type, AdPlacement placement) =>
        LogEvent(AnalyticsEventType.AdRequest, ("ad_type", type), ("placement", placement));

    public static void LogAdLoadError(AdType type, string code, string message, string adUnitId) =>
        LogAdError("load", type, AdPlacement.None, code, message, adUnitId, "Impression event not received");

    public static void LogAdShowError(AdType type, AdPlacement placement, string code, string message, string adUnitId, string adSource) =>
        LogAdError("show", type, placement, code, message, adUnitId, adSource);

    /// <summary>Reports how many errors occurred before an advert was shown successfully.</summary>
    public static void LogAdFailRetry(AdType type, AdPlacement placement, int count) => LogEvent(
        AnalyticsEventType.AdFailRetry, ("ad_type", GetName(type)), ("placement", placement), ("error_count", count));

    public static void LogAdRewardVideoView(AdPlacement placement, string adSource) =>
        LogEvent(AnalyticsEventType.AdRewardVideoView, ("placement", placement), ("ad_source_name", adSource));

    public static void LogAdInterstitialVideoView(AdPlacement placement, string adSource) =>
        LogEvent(AnalyticsEventType.AdInterstitialVideoView, ("placement", placement), ("ad_source_name", adSource));

    public static void LogLanguageStatusChanged(LangType previous, LangType language) => LogEvent(
        AnalyticsEventType.LanguageStatusChanged,
        ("previous_language", $"{previous}".ToLowerInvariant()),
        ("new_language", $"{language}".ToLowerInvariant()));

    public static void LogMusicStatusChanged(bool previous, bool isOn) => LogSwitch(AnalyticsEventType.MusicStatusChanged, previous, isOn);

    public static void LogSoundStatusChanged(bool previous, bool isOn) => LogSwitch(AnalyticsEventType.SoundStatusChanged, previous, isOn);

    public static void LogFpsStatusChanged(int previous, int frameRate) =>
        LogEvent(AnalyticsEventType.FpsStatusChanged, ("previous_status", previous), ("new_status", frameRate));

    public static void LogNameChangeApply(string previous, string name) =>
        LogEvent(AnalyticsEventType.NameChangeApply, ("previous_name", previous), ("new_name", name));

    /// <summary>Reports that the player has turned progress backups on or off.</summary>
    public static void LogSignInStatusChanged(bool isSignedIn) => LogEvent(
        AnalyticsEventType.SignInStatusChanged,
        ("previous_status", isSignedIn ? "off" : "on"),
        ("new_status", isSignedIn ? "on" : "off"),
        ("service", "folder"));

    public static void LogPushStatusChanged(bool isOn) => LogEvent(AnalyticsEventType.PushStatusChanged, ("status", isOn ? "On" : "Off"));

    /// <summary>Reports that the player has clicked a desktop notification.</summary>
    public static void LogPushOpen() => LogEvent(AnalyticsEventType.PushOpen);

    private static void LogSwitch(AnalyticsEventType type, bool previous, bool isOn) =>
        LogEvent(type, ("previous_status", previous ? "on" : "off"), ("new_status", isOn ? "on" : "off"));

    private static (string Name, object Value)[] Describe(BattleEventFields battle) =>
    [
        ("opponent_id", battle.OpponentId),
        ("opponent_elo", battle.OpponentElo),
        ("opponent_strength", battle.OpponentStrength),
        ("bot", battle.Bot),
        ("first_turn", battle.FirstTurn),
        ("arena_id", battle.ArenaId),
        ("map_id", battle.MapId),
        ("quiver_id", battle.QuiverId),
        ("opponent_quiver_id", battle.OpponentQuiverId),
        ("opponent_arena_id", battle.OpponentArenaId),
        ("battle_id", battle.BattleId),
    ];

    private static void LogAdError(
        string errorType, AdType type, AdPlacement placement, string code, string message, string adUnitId, string adSource) => LogEvent(
        AnalyticsEventType.AdError,
        ("ad_type", GetName(type)),
        ("placement", placement),
        ("error_code", code),
        ("error_message", message),
        ("ad_unit_id", adUnitId),
        ("error_type", errorType),
        ("ad_source_name", adSource));

    private static string GetName(AdType type) => type.ToString().ToLowerInvariant();
}
