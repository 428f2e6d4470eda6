using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Session data for the current duel, including the opponent, who may be a bot. Exists from matchmaking until the battle is over, and
/// survives the change to the battle scene.
/// </summary>
public sealed class MultiplayerStuff : SingleScript<MultiplayerStuff>, IDebugLogger
{
    private readonly PlayerStartSyncData?[] players = new PlayerStartSyncData?[2];
    private readonly BattleTimeTracker battleTime = new();
    private ConnectionState state;
    private bool isSubscribedToTurns;

    /// <summary>Whether the current opponent is another player rather than a bot. False if there is no opponent.</summary>
    public static bool HasRemoteOpponent => Exists && !I.IsBot;

    /// <summary>Side and index of the player's archer.</summary>
    public Location OwnLocation { get; set; }

    public bool IsBot { get; private set; }

    public ConnectionState State
    {
        get => state;
        set
        {
            state = value;
            if (value != ConnectionState.Connected) StopAllRoutines();
        }
    }

    /// <summary>Handles lost connections during the battle.</summary>
    public DResolver Resolver { get; private set; } = null!;

    /// <summary>Entry fee for the battle, in coins. Reset to 0 once it is paid.</summary>
    public int CoinStake { get; set; }

    /// <summary>
    /// Change in the player's Elo rating if they lose, 0 or less. Applied when the battle begins and corrected after a win.
    /// </summary>
    public int EloChange { get; set; }

    /// <summary>Index of the player's strength range in the matchmaking settings. Limits the choice of obstacle layouts.</summary>
    public int StrengthIndex { get; set; }

    /// <summary>Whether a bot has replaced an opponent who left.</summary>
    public bool ReplacedByBot { get; set; }

    /// <summary>Whether the bot that replaced the opponent has finished at least one turn.</summary>
    public bool ReplacingBotActed { get; set; }

    /// <summary>Level data from the opponent's client, if that client sets up the level. Null until it has arrived.</summary>
    public NetRoundData? RoundData { get; set; }

    /// <summary>Initial obstacle states, if the opponent's client sets up the level. Null until they have arrived.</summary>
    public SerData[]? ObstacleSync1 { get; set; }

    /// <summary>
    /// Initial states of the transporters that move the obstacles, if the opponent's client sets up the level. Null until they have
    /// arrived.
    /// </summary>
    public SerData[]? ObstacleSync2 { get; set; }

    public bool IsStartDataComplete => RoundData is not null && ObstacleSync1 is not null && ObstacleSync2 is not null;

    public bool OpponentDataReceived { get; private set; }

    /// <summary>Whether the opponent's client has loaded the battle and is ready to begin.</summary>
    public bool IsPeerSceneReady { get; set; }

    /// <summary>Whether the opponent's client has ended its turn, but the next turn hasn't begun on this client yet.</summary>
    public bool SwitchPending { get; private set; }

    /// <summary>Creates a new duel session and ends the previous one.</summary>
    public static MultiplayerStuff Create()
    {
        End();
        return CreateInstance<MultiplayerStuff>(isImmortal: true);
    }

    /// <summary>Ends the session, if there is one.</summary>
    public static void End()
    {
        if (Exists) I.Object.DestroyNow();
    }

    /// <summary>
    /// Continues the battle without the opponent's client, as described in <see cref="DResolver.DeclareRealtimeDisconnect"/>. Does nothing
    /// if there is no remote opponent.
    /// </summary>
    public static void DeclareRealtimeDisconnect()
    {
        if (HasRemoteOpponent) I.Resolver.DeclareRealtimeDisconnect();
    }

    public void SetBot()
    {
        this.LogDebug("SET BOT");
        IsBot = true;
    }

    public void SetPlayerData(byte slot, PlayerStartSyncData data) => players[slot] = data;

    public PlayerStartSyncData GetPlayerData(byte slot) =>
        players[slot] ?? throw new InvalidOperationException($"Player {slot} of this battle isn't known yet.");

    public PlayerStartSyncData GetOpponentData() => GetPlayerData((byte)(players[0]?.Loc.Side == OwnLocation.Side ? 1 : 0));

    /// <summary>Changes the opponent's display name.</summary>
    public void RenameOpponent(string name)
    {
        var data = GetOpponentData();
        SetPlayerData((byte)data.Loc.Side, data with { PlayerName = name, OriginalName = data.GetUncensoredName() });
    }

    /// <summary>
    /// Stores the player data sent by the opponent's client. Replaces the name or flag if too many players have complained about it.
    /// </summary>
    public void SetOpponentData(PlayerStartSyncData data)
    {
        if (RoundController.Exists) RoundController.I.SetRandomSeed(data.Loc.Side, data.RandomSeed);
        SetPlayerData((byte)data.Loc.Side, ReplaceReportedContent(data));
        OpponentDataReceived = true;
    }

    /// <summary>Returns the duration of the battle in milliseconds, or -1 until it is over.</summary>
    public long GetBattleTimeMs() => battleTime.LastBattleTime;

    /// <summary>Pays the entry fee for the battle. Further calls do nothing.</summary>
    public void ChargeBet()
    {
        if (CoinStake > 0)
            ProfileManager.SpendResource(ResourceType.Coins, CoinStake, new ArenaSpendPlace(BattleHandover.ArenaIndex));
        CoinStake = 0;
    }

    /// <summary>Subscribes to turn events, so that the shooter's client becomes authoritative at the beginning of each turn.</summary>
    public void SubscribeTurnEvents()
    {
        TurnController.I.CamFinishedMoving += OnTurnPassed;
        isSubscribedToTurns = true;
    }

    public void UnsubscribeTurnEvents()
    {
        if (isSubscribedToTurns && TurnController.Exists) TurnController.I.CamFinishedMoving -= OnTurnPassed;
        isSubscribedToTurns = false;
    }

    /// <summary>Sets <see cref="SwitchPending"/> to true until the next turn begins.</summary>
    public void MarkSwitchPending() => SwitchPending = true;

    protected override void Construct() => Resolver = new();

    protected override void OnFrame() => Resolver.Watch();

    protected override void OnPauseChanged(bool paused) => Resolver.OnPause(paused);

    protected override void Dispose()
    {
        this.LogDebug("MultiplayerStuff CleanUp");
        Resolver.Dispose();
        battleTime.Dispose();
    }

    private void OnTurnPassed(Location shooter)
    {
        SwitchPending = false;
        RoundController.I.SwitchMasterRole(shooter == OwnLocation);
        if (shooter != OwnLocation) OpponentTurnBudget.Current?.BeginTurn();
        Resolver.OnTurnPassed();
    }

    /// <summary>Replaces the opponent's name or flag if too many players have complained about it. Friends see the originals.</summary>
    private static PlayerStartSyncData ReplaceReportedContent(PlayerStartSyncData data)
    {
        data = data with { OriginalName = data.PlayerName };
        if (BattleHandover.EntryState == VersusEntry.SearchingFriend) return data;

        if (IsBlocked(ComplaintType.Flag))
            data = data with { FlagData = data.FlagData with { Texture = DefaultFlagImage.GetFlagBytes() } };
        return IsBlocked(ComplaintType.Nickname) ? data with { PlayerName = ProfileManager.GetNextBotName() } : data;

        bool IsBlocked(ComplaintType kind) => data.Complaints[(int)kind] >= SettingsProvider.GetBlockListSettings().GetComplaintsThreshold(kind);
    }
}

public enum ConnectionState
{
    Connected = 0,

    /// <summary>This client has lost its connection.</summary>
    Disconnected = 1,

    OpponentLeft = 2,
}
