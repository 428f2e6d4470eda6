using Kelthorn.App;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Will report what happens in the game; so far it keeps it to itself. Whoever reports needn't ask whether it is ready, and no report fails.</summary>
public sealed class AnalyticsAggregator : StrictSingleton<AnalyticsAggregator>, IInitializableSystem
{
    public string SystemName => "AnalyticsAggregator";

    public bool IsInitialized { get; private set; }

    /// <summary>Reports what happens only once on each machine, such as the steps of the first start-up.</summary>
    public static void LogOneTimeEvent(AnalyticsEventType _) { }

    public static void LogCoreBattleStart(BattleKeys battle) { }

    public static void LogConcedeBattle(BattleKeys battle) { }

    public static void LogOpponentDisconnected(BattleKeys battle) { }

    public static void LogOpponentConcedeBattle(BattleKeys battle) { }

    public static void LogOpponentReplacedByBot(BattleKeys battle) { }

    public static void LogCoreBattleFinish(BattleKeys battle, BattleOutcome outcome) { }

    public static void SetUserProperty(AnalyticsUserProperty property, string value) { }

    /// <summary>How much the player has of a currency; nothing for other resources.</summary>
    public static void SetResourceUserProperty(ResourceType type, int amount) { }

    public static void LogCurrencyCollected(ResourceType type, int amount, ResourceGainSource source) { }

    /// <summary>For a card that improves an arrow; nothing for other resources.</summary>
    public static void LogArrowResourcesCollected(ResourceType type, int amount) { }

    /// <summary>For a card that improves other gear.</summary>
    public static void LogUpgradeResourcesCollected(ResourceType type, int amount) { }

    public static void LogCurrencySpent(ResourceType type, int amount, string itemId) { }

    public static void LogLevelUp(int level) { }

    public static void LogUserBanned(ComplaintType kind, string userId, string userName) { }

    public static void LogTutorialBattleStart() { }

    public static void LogTutorialBattleFinish() { }

    /// <param name="world">Of the battle in which the player looked round.</param>
    public static void LogMagnifierUsed(World world) { }

    /// <param name="inMenu">Else in a battle.</param>
    public static void LogSettingsOpen(bool inMenu) { }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
