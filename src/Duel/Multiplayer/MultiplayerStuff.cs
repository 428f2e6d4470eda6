using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Data about the current duel and the opponent, who may be a bot. Exists from matchmaking until the battle is over, and survives the
/// change to the battle scene.
/// </summary>
public sealed class MultiplayerStuff : SingleScript<MultiplayerStuff>, IDebugLogger
{
    private readonly PlayerStartSyncData?[] players = new PlayerStartSyncData?[2];
    private readonly BattleTimeTracker battleTime = new();
    private ConnectionState state;
    private bool isSubscribedToTurns;

    /// <summary>Whether the current opponent is another player rather than a bot. False if there is no opponent.</summary>
    public static bool HasRemoteOpponent => Exists && !I.IsBot;

    /// <summary>The player's side, and the number of their archer on that side.</summary>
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

    /// <summary>Decides what a lost connection means for the battle.</summary>
    public DResolver Resolver { get; private set; } = null!;

    /// <summary>Price of the battle in coins. Reset to 0 once it is paid.</summary>
    public int CoinStake { get; set; }

    /// <summary>Change in the player's rating if they lose, 0 or less. Applied when the battle begins and corrected after a win.</summary>
    public int EloChange { get; set; }

    /// <summary>Index of the player's strength range, which limits the choice of obstacle layouts.</summary>
    public int StrengthIndex { get; set; }

    /// <summary>Whether a bot has replaced an opponent who left.</summary>
    public bool ReplacedByBot { get; set; }

    /// <summary>Whether the bot that replaced the opponent has finished a turn.</summary>
    public bool ReplacingBotActed { get; set; }

    /// <summary>Level data from the opponent's client, if that game sets up the level. Null until it has arrived.</summary>
    public NetRoundData? RoundData { get; set; }

    /// <summary>Initial states of the obstacles, if the opponent's client sets up the level. Null until they have arrived.</summary>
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

    /// <summary>Whether the opponent's client has ended its turn, but the next turn hasn't begun in this game yet.</summary>
    public bool SwitchPending { get; private set; }

    /// <summary>Creates a new session and ends the previous one.</summary>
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

    /// <inheritdoc cref="DResolver.DeclareRealtimeDisconnect"/>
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
    /// Stores the player data sent by the opponent's client. Replaces a name or flag that many players have complained about.
    /// </summary>
    public void SetOpponentData(PlayerStartSyncData data)
    {
        if (RoundController.Exists) RoundController.I.SetRandomSeed(data.Loc.Side, data.RandomSeed);
        SetPlayerData((byte)data.Loc.Side, ReplaceReportedContent(data));
        OpponentDataReceived = true;
    }

    /// <summary>Returns the duration of the battle in milliseconds, or -1 until it is over.</summary>
    public long GetBattleTimeMs() => battleTime.LastBattleTime;

    /// <summary>Pays the price of the battle. Further calls do nothing.</summary>
    public void ChargeBet()
    {
        if (CoinStake > 0)
            ProfileManager.SpendResource(ResourceType.Coins, CoinStake, new ArenaSpendPlace(BattleHandover.ArenaIndex));
        CoinStake = 0;
    }

    /// <summary>Makes the shooter's game the authoritative one in each turn from now on.</summary>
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

    /// <summary>Sets <see cref="SwitchPending"/> until the next turn begins.</summary>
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

    /// <summary>Replaces the opponent's name or flag if enough players have complained about it. Friends see the originals.</summary>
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

    /// <summary>This game has lost its connection.</summary>
    Disconnected = 1,
    OpponentLeft = 2,
}
