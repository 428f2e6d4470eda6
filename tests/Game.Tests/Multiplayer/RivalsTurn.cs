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

/// <summary>
/// An online duel in which the test plays the part of the opponent's game. The opponent is on the left and has the first turn.
/// </summary>
internal sealed class RivalsTurn : IDisposable
{
    public static readonly Location Rival = new(Side.Left, 0), Own = new(Side.Right, 0);

    private readonly List<string> errors = [];
    private PairedLink link = null!, own = null!;
    private uint number;

    public HeadlessStage Stage { get; } = new();

    /// <summary>All messages that the player's game had sent by the last call of <see cref="Hear"/>.</summary>
    public List<Message> Heard { get; } = [];

    public static Archer Archer(Location place) => RoundController.I.GetArcherByLocation(place);

    /// <summary>Starts the round and the opponent's first turn.</summary>
    public void Begin()
    {
        BeginRound();
        TellTimed(MsgCodeName.ArcherSwitch, Rival);
        TellTimed(MsgCodeName.ArcherOnShown);
        TellTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(Stage.RunUntil(static () => TurnController.I.TurnCount == 1), "the turn doesn't begin");
    }

    /// <summary>Starts the round, but not yet the opponent's first turn.</summary>
    public void BeginRound()
    {
        Meet();
        int distance = SettingsProvider.GetLevelSettings().Distances[0];
        Tell(MsgCodeName.RoundSet, new NetRoundData(World.Swamp, distance, distance, 0, 0));
        Tell(MsgCodeName.ObstStartSync1, Array.Empty<SerData>());
        Tell(MsgCodeName.ObstStartSync2, Array.Empty<SerData>());
        Tell(MsgCodeName.SceneReady);
        Assert.That(Stage.RunUntil(static () => RoundController.Exists && RoundController.I.IsStarted), "the round doesn't begin");
    }

    /// <summary>Connects both players, exchanges their data and loads the scene of the battle.</summary>
    public void Meet()
    {
        GameLogger.LogMessageReceived += Note;
        HitAnimationVariants.InitCycles();
        GameScenes.Register();
        Stage.Add(new Localization()).Object.Keep();
        UIManager.Create();
        UITransitionEffect.Create();

        (link, own) = PairedLink.Create();
        NetworkControlFactory.CreateLink = () => own;
        link.EventReceived += (_, data) => Heard.Add(MsgProvider.Parse(data));
        link.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        link.Pump();
        NetworkFacade.SignIn();
        Stage.RunUntil(static () => NetworkFacade.IsSignedIn);
        NetworkFacade.StartMatchmaking(strength: 900, elo: 100, arenaLevel: 1);
        Stage.RunUntil(static () => NetworkFacade.RoomPlayerCount == 2);

        var session = MultiplayerStuff.Create();
        session.OwnLocation = Own;
        session.SetPlayerData((byte)Own.Side, OwnStartData.BuildPlayerData(Own));
        Tell(MsgCodeName.PlayerStartSync, OwnStartData.BuildPlayerData(Rival) with
        {
            CharLevel = ConfigProvider.GetLevelExp().Count,
            PlayerSTR = 1000,
            Arrowheads = [new(ArrowheadType.Empty, 1, -1), FullStack(ArrowheadType.Fire), FullStack(ArrowheadType.Cluster)],
        });
        PendingBattleMode.Set(GameMode.MultiPlayer);
        Stage.Stage.Scenes.Load(nameof(SceneId.Round));
        Stage.Frames(2);
    }

    /// <summary>Sends a message from the opponent's game.</summary>
    public void Tell<T>(MsgCodeName code, T data) where T : notnull => Say(code, data.ToBytes());

    /// <summary>Sends a message without a payload from the opponent's game.</summary>
    public void Tell(MsgCodeName code) => Say(code, null);

    /// <summary>Sends a timed message from the opponent's game. Its time is 0, which is the start of the turn.</summary>
    public void TellTimed<T>(MsgCodeName code, T data) where T : notnull => Say(code, new TimeredData(0, code, data.ToBytes()).ToBytes());

    /// <summary>Sends a timed message without a payload from the opponent's game. Its time is 0, which is the start of the turn.</summary>
    public void TellTimed(MsgCodeName code) => Say(code, new TimeredData(0, code).ToBytes());

    /// <summary>Sends several timed messages that arrive in the same frame. Their time is 0, which is the start of the turn.</summary>
    public void TellAtOnce(params ReadOnlySpan<(MsgCodeName Code, byte[]? Data)> messages) => TellAtOnce(0, messages);

    /// <summary>Sends several timed messages that arrive in the same frame.</summary>
    /// <param name="time">
    /// Time of the messages since the start of the turn, in seconds. The message that starts the timer always has time 0.
    /// </param>
    /// <param name="messages">The messages, in the order in which they are sent.</param>
    public void TellAtOnce(float time, params ReadOnlySpan<(MsgCodeName Code, byte[]? Data)> messages)
    {
        foreach (var (code, data) in messages)
            Send(code, new TimeredData(code == MsgCodeName.ShotTimerStart ? 0 : time, code, data).ToBytes());
        Stage.Frame();
    }

    /// <summary>Receives everything that the player's game has sent until now.</summary>
    public void Hear() => link.Pump();

    /// <summary>
    /// Disconnects both players, as if the service had failed. The player can't reconnect until <see cref="FindService"/> is called.
    /// </summary>
    public void LoseService()
    {
        own.IsAlone = true;
        foreach (var end in new[] { own, link })
        {
            end.Tear();
            end.Pump();
        }
    }

    /// <summary>Interrupts the player's connection for a moment.</summary>
    /// <param name="isAwaited">Whether the opponent is still in the room when the player returns.</param>
    public void LoseLink(bool isAwaited)
    {
        own.Tear();
        if (!isAwaited) link.Leave(mayReturn: false);
        link.Pump();
    }

    /// <summary>Disconnects the opponent, but keeps their seat in the room.</summary>
    public void LoseRival()
    {
        link.Tear();
        link.Pump();
    }

    /// <summary>Reconnects the player after <see cref="LoseService"/>. The opponent isn't back yet.</summary>
    public void FindService()
    {
        own.IsAlone = false;
        own.Rejoin();
    }

    public void Dispose()
    {
        GameLogger.LogMessageReceived -= Note;
        MsgRouter.DisposeRoom();
        MultiplayerStuff.End();
        Stage.Dispose();
        Assert.That(errors, Is.Empty);
    }

    private static QuiverEntry FullStack(ArrowheadType type) =>
        new(type, 1, ConfigProvider.GetQuiverParams(1).Capacity[(int)ConfigProvider.GetCloudArrowConfig().GetArrowType(type)!.ArrowRarity - 1]);

    private void Say(MsgCodeName code, byte[]? data)
    {
        Send(code, data);
        Stage.Frames(2);
    }

    private void Send(MsgCodeName code, byte[]? data) =>
        link.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(new(MessageType.Reliable, code, number++, MsgDispatcher.RoomId, data)));

    private void Note(string _, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) errors.Add(line);
    }
}
