using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Will report what happens in the game; so far it keeps it to itself.</summary>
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

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
