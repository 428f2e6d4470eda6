using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Kelthorn.Serialization;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>An online duel in which the test acts as the opponent's client. The opponent is on the left and has the first turn.</summary>
internal sealed class OnlineDuel : IDisposable
{
    public static readonly Location Opponent = new(Side.Left, 0), Player = new(Side.Right, 0);

    private readonly List<string> errors = [];
    private PairedLink opponentLink = null!, playerLink = null!;
    private uint nextNumber;

    public HeadlessStage Stage { get; } = new();

    /// <summary>All messages received from the player's client so far. Call <see cref="ReceiveMessages"/> to add pending ones.</summary>
    public List<Message> ReceivedMessages { get; } = [];

    public static Archer GetArcher(Location location) => RoundController.I.GetArcherByLocation(location);

    /// <summary>Connects both players and starts the round and the opponent's first turn.</summary>
    public void BeginFirstTurn(GameMode mode = GameMode.MultiPlayer)
    {
        BeginRound(mode);
        SendTimed(MsgCodeName.ArcherSwitch, Opponent);
        SendTimed(MsgCodeName.ArcherOnShown);
        SendTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(Stage.RunUntil(static () => TurnController.I.TurnCount == 1), "the turn doesn't begin");
    }

    /// <summary>Connects both players and starts the round, but not yet the opponent's first turn.</summary>
    public void BeginRound(GameMode mode = GameMode.MultiPlayer)
    {
        Connect(mode);
        BuildLevel();
        SendMessage(MsgCodeName.SceneReady);
        Assert.That(Stage.RunUntil(static () => RoundController.Exists && RoundController.I.IsStarted), "the round doesn't begin");
    }

    /// <summary>Sends the level, which the opponent's client has chosen. The round only starts once the opponent is ready, too.</summary>
    public void BuildLevel()
    {
        int distance = SettingsProvider.GetLevelSettings().Distances[0];
        SendMessage(MsgCodeName.RoundSet, new NetRoundData(World.Swamp, distance, distance, 0, 0));
        SendMessage(MsgCodeName.ObstStartSync1, Array.Empty<SerData>());
        SendMessage(MsgCodeName.ObstStartSync2, Array.Empty<SerData>());
    }

    /// <summary>Connects both players, exchanges their data and loads the battle scene.</summary>
    public void Connect(GameMode mode = GameMode.MultiPlayer)
    {
        Meet();
        LoadBattle(mode);
    }

    /// <summary>Connects both players and exchanges their data. The battle scene isn't loaded yet.</summary>
    public void Meet()
    {
        GameLogger.LogMessageReceived += RecordError;
        HitAnimationVariants.InitCycles();
        GameScenes.Register();
        Stage.Add(new Localization()).Object.MakePersistent();
        UIManager.Create();
        UITransitionEffect.Create();

        (opponentLink, playerLink) = PairedLink.Create();
        NetworkControlFactory.CreateLink = () => playerLink;
        opponentLink.EventReceived += (_, data) => ReceivedMessages.Add(MsgProvider.Parse(data));
        opponentLink.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        opponentLink.Pump();
        NetworkFacade.SignIn();
        Stage.RunUntil(static () => NetworkFacade.IsSignedIn);
        NetworkFacade.StartMatchmaking(strength: 900, elo: 100, arenaLevel: 1);
        Stage.RunUntil(static () => NetworkFacade.RoomPlayerCount == 2);

        var session = MultiplayerStuff.Create();
        session.OwnLocation = Player;
        session.SetPlayerData((byte)Player.Side, OwnStartData.BuildPlayerData(Player));
        SendMessage(MsgCodeName.PlayerStartSync, OwnStartData.BuildPlayerData(Opponent) with
        {
            CharLevel = ConfigProvider.GetLevelExp().Count,
            PlayerSTR = 1000,
            Arrowheads = [new(ArrowheadType.Empty, 1, -1), FullStack(ArrowheadType.Fire), FullStack(ArrowheadType.Cluster)],
        });
    }

    public void LoadBattle(GameMode mode = GameMode.MultiPlayer)
    {
        PendingBattleMode.Set(mode);
        Stage.Stage.Scenes.Load(nameof(SceneId.Round));
        Stage.Frames(2);
    }

    /// <summary>Sends a message from the opponent's client and runs two frames.</summary>
    public void SendMessage<T>(MsgCodeName code, T data) where T : notnull => SendAndRun(code, data.ToBytes());

    /// <summary>Sends a message without a payload from the opponent's client and runs two frames.</summary>
    public void SendMessage(MsgCodeName code) => SendAndRun(code, null);

    /// <summary>Sends a message from the opponent's client, timestamped 0 (the start of the turn), and runs two frames.</summary>
    public void SendTimed<T>(MsgCodeName code, T data) where T : notnull => SendAndRun(code, new TimeredData(0, code, data.ToBytes()).ToBytes());

    /// <summary>
    /// Sends a message without a payload from the opponent's client, timestamped 0 (the start of the turn), and runs two frames.
    /// </summary>
    public void SendTimed(MsgCodeName code) => SendAndRun(code, new TimeredData(0, code).ToBytes());

    /// <summary>Sends several messages that arrive in the same frame, all timestamped 0 (the start of the turn).</summary>
    public void SendInOneFrame(params ReadOnlySpan<(MsgCodeName Code, byte[]? Data)> messages) => SendInOneFrame(0, messages);

    /// <summary>Sends several messages that arrive in the same frame and have the same timestamp.</summary>
    /// <param name="time">Timestamp, in seconds since the start of the turn. The message that starts the shot timer always gets 0.</param>
    /// <param name="messages">The messages, in the order in which to send them.</param>
    public void SendInOneFrame(float time, params ReadOnlySpan<(MsgCodeName Code, byte[]? Data)> messages)
    {
        foreach (var (code, data) in messages)
            Send(code, new TimeredData(code == MsgCodeName.ShotTimerStart ? 0 : time, code, data).ToBytes());
        Stage.Frame();
    }

    /// <summary>Adds all pending messages from the player's client to <see cref="ReceivedMessages"/>.</summary>
    public void ReceiveMessages() => opponentLink.Pump();

    /// <summary>
    /// Disconnects both players, as if the service had failed. The player can't reconnect until <see cref="ReconnectPlayer"/> is called.
    /// </summary>
    public void DisconnectBoth()
    {
        playerLink.IsAlone = true;
        foreach (var end in new[] { playerLink, opponentLink })
        {
            end.LoseConnection();
            end.Pump();
        }
    }

    /// <summary>Briefly interrupts the player's connection.</summary>
    /// <param name="opponentWaits">Whether the opponent is still in the room when the player returns.</param>
    public void InterruptPlayer(bool opponentWaits)
    {
        playerLink.LoseConnection();
        if (!opponentWaits) opponentLink.Leave(mayReturn: false);
        opponentLink.Pump();
    }

    /// <summary>Disconnects the opponent, but keeps their seat in the room.</summary>
    public void DisconnectOpponent()
    {
        opponentLink.LoseConnection();
        opponentLink.Pump();
    }

    /// <summary>Makes the opponent leave the room for good, as if they had closed their game.</summary>
    public void LeaveAsOpponent()
    {
        opponentLink.Leave(mayReturn: false);
        opponentLink.Pump();
    }

    /// <summary>Reconnects the player after <see cref="DisconnectBoth"/>. The opponent isn't back yet.</summary>
    public void ReconnectPlayer()
    {
        playerLink.IsAlone = false;
        playerLink.Rejoin();
    }

    public void Dispose()
    {
        GameLogger.LogMessageReceived -= RecordError;
        MsgRouter.DisposeRoom();
        MultiplayerStuff.End();
        Stage.Dispose();
        Assert.That(errors, Is.Empty);
    }

    private static QuiverEntry FullStack(ArrowheadType type) =>
        new(type, 1, ConfigProvider.GetQuiverParams(1).Capacity[(int)ConfigProvider.GetCloudArrowConfig().GetArrowType(type)!.ArrowRarity - 1]);

    private void SendAndRun(MsgCodeName code, byte[]? data)
    {
        Send(code, data);
        Stage.Frames(2);
    }

    private void Send(MsgCodeName code, byte[]? data) =>
        opponentLink.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(new(MessageType.Reliable, code, nextNumber++, MsgDispatcher.RoomId, data)));

    private void RecordError(string _, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) errors.Add(line);
    }
}
