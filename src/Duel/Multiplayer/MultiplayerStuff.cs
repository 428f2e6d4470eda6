using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// All that two opponents know of each other, from the moment they have found one another until their battle is over. The opponent can be a bot. It
/// outlives the change to the battle's scene.
/// </summary>
public sealed class MultiplayerStuff : SingleScript<MultiplayerStuff>, IDebugLogger
{
    private readonly PlayerStartSyncData?[] players = new PlayerStartSyncData?[2];
    private readonly BattleTimeTracker battleTime = new();
    private ConnectionState state;
    private bool followsTurns;

    /// <summary>There is another player's game to talk to.</summary>
    public static bool HasRemoteOpponent => Exists && !I.IsBot;

    /// <summary>Where the player stands.</summary>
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

    /// <summary>What a lost link means.</summary>
    public DResolver Resolver { get; private set; } = null!;

    /// <summary>That the battle will cost.</summary>
    public int CoinStake { get; set; }

    /// <summary>What the player's rating has lost until he has won.</summary>
    public int EloChange { get; set; }

    /// <summary>Which layouts of obstacles suit the player.</summary>
    public int StrengthIndex { get; set; }

    /// <summary>A bot has taken the place of an opponent who is gone.</summary>
    public bool ReplacedByBot { get; set; }

    /// <summary>The bot that has taken the opponent's place has had a turn.</summary>
    public bool ReplacingBotActed { get; set; }

    /// <summary>The level, if the other player's game sets it up; null until it has come.</summary>
    public NetRoundData? RoundData { get; set; }

    /// <summary>What belongs to that level: its obstacles at the beginning, then what carries them.</summary>
    public SerData[]? ObstacleSync1 { get; set; }

    /// <inheritdoc cref="ObstacleSync1"/>
    public SerData[]? ObstacleSync2 { get; set; }

    public bool IsStartDataComplete => RoundData is not null && ObstacleSync1 is not null && ObstacleSync2 is not null;

    public bool OpponentDataReceived { get; private set; }

    /// <summary>The other player's game is ready to begin.</summary>
    public bool IsPeerSceneReady { get; set; }

    /// <summary>The other player's game has passed on the turn, which hasn't begun here.</summary>
    public bool SwitchPending { get; private set; }

    /// <summary>Makes a new one in place of any other.</summary>
    public static MultiplayerStuff Create()
    {
        End();
        return CreateInstance<MultiplayerStuff>(isImmortal: true);
    }

    /// <summary>Forgets the opponent.</summary>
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

    public PlayerStartSyncData GetPlayerData(byte slot) => players[slot] ?? throw new InvalidOperationException($"Player {slot} of this battle isn't known yet.");

    public PlayerStartSyncData GetOpponentData() => GetPlayerData((byte)(players[0]?.Loc.Side == OwnLocation.Side ? 1 : 0));

    /// <summary>The player sees him under another name.</summary>
    public void RenameOpponent(string name)
    {
        var data = GetOpponentData();
        SetPlayerData((byte)data.Loc.Side, data with { PlayerName = name, OriginalName = data.GetUncensoredName() });
    }

    /// <summary>It has come from his own game.</summary>
    public void SetOpponentData(PlayerStartSyncData data)
    {
        if (RoundController.Exists) RoundController.I.SetRandomSeed(data.Loc.Side, data.RandomSeed);
        SetPlayerData((byte)data.Loc.Side, HideOffences(data));
        OpponentDataReceived = true;
    }

    /// <summary>Milliseconds of the last battle; -1 while it lasts.</summary>
    public long GetBattleTimeMs() => battleTime.LastBattleTime;

    /// <summary>Pays what the battle costs, once.</summary>
    public void ChargeBet()
    {
        if (CoinStake > 0) ProfileManager.SpendResource(ResourceType.Coins, CoinStake, new ArenaSpendPlace(BattleHandover.ArenaIndex));
        CoinStake = 0;
    }

    /// <summary>From now on the game of whoever shoots decides the turn.</summary>
    public void SubscribeTurnEvents()
    {
        TurnController.I.CamFinishedMoving += OnTurnPassed;
        followsTurns = true;
    }

    public void UnsubscribeTurnEvents()
    {
        if (followsTurns && TurnController.Exists) TurnController.I.CamFinishedMoving -= OnTurnPassed;
        followsTurns = false;
    }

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

    /// <summary>Where enough players have complained about a name or a flag, others are shown. Friends know each other.</summary>
    private static PlayerStartSyncData HideOffences(PlayerStartSyncData data)
    {
        data = data with { OriginalName = data.PlayerName };
        if (BattleHandover.EntryState == VersusEntry.SearchingFriend) return data;
        if (IsBlocked(ComplaintType.Flag)) data = data with { FlagData = data.FlagData with { Texture = DefaultFlagImage.GetFlagBytes() } };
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
