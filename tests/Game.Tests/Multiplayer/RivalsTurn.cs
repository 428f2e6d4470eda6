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

/// <summary>A duel with another player's game, which the test speaks for. That one has the left side, and it is its turn.</summary>
internal sealed class RivalsTurn : IDisposable
{
    public static readonly Location Rival = new(Side.Left, 0), Own = new(Side.Right, 0);

    private readonly List<string> errors = [];
    private PairedLink link = null!, own = null!;
    private uint number;

    public HeadlessStage Stage { get; } = new();

    /// <summary>That the player's game had told by the last <see cref="Hear"/>.</summary>
    public List<Message> Heard { get; } = [];

    public static Archer Archer(Location place) => RoundController.I.GetArcherByLocation(place);

    /// <summary>To his first turn.</summary>
    public void Begin()
    {
        BeginRound();
        TellTimed(MsgCodeName.ArcherSwitch, Rival);
        TellTimed(MsgCodeName.ArcherOnShown);
        TellTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(Stage.RunUntil(static () => TurnController.I.TurnCount == 1), "the turn doesn't begin");
    }

    /// <summary>He hasn't told yet that it is his turn.</summary>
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

    /// <summary>Both are on their way to the battle.</summary>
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
        Tell(MsgCodeName.PlayerStartSync, OwnStartData.BuildPlayerData(Rival) with { CharLevel = ConfigProvider.GetLevelExp().Count, PlayerSTR = 1000, Arrowheads = [new(ArrowheadType.Empty, 1, -1), FullStack(ArrowheadType.Fire), FullStack(ArrowheadType.Cluster)] });
        PendingBattleMode.Set(GameMode.MultiPlayer);
        Stage.Stage.Scenes.Load(nameof(SceneId.Round));
        Stage.Frames(2);
    }

    public void Tell<T>(MsgCodeName code, T data) where T : notnull => Say(code, data.ToBytes());

    public void Tell(MsgCodeName code) => Say(code, null);

    public void TellTimed<T>(MsgCodeName code, T data) where T : notnull => Say(code, new TimeredData(0, code, data.ToBytes()).ToBytes());

    public void TellTimed(MsgCodeName code) => Say(code, new TimeredData(0, code).ToBytes());

    /// <summary>In one frame.</summary>
    public void TellAtOnce(params ReadOnlySpan<(MsgCodeName Code, byte[]? Data)> messages) => TellAtOnce(0, messages);

    /// <param name="time">Of his turn.</param>
    /// <param name="messages">In one frame.</param>
    public void TellAtOnce(float time, params ReadOnlySpan<(MsgCodeName Code, byte[]? Data)> messages)
    {
        foreach (var (code, data) in messages) Send(code, new TimeredData(code == MsgCodeName.ShotTimerStart ? 0 : time, code, data).ToBytes());
        Stage.Frame();
    }

    /// <summary>All that the player's game has told until now arrives.</summary>
    public void Hear() => link.Pump();

    /// <summary>The service between the two is gone.</summary>
    public void LoseService()
    {
        own.IsAlone = true;
        foreach (var end in new[] { own, link })
        {
            end.Tear();
            end.Pump();
        }
    }

    /// <summary>The player's link tears, and is mended at once.</summary>
    /// <param name="isAwaited">Else the other player has left meanwhile.</param>
    public void LoseLink(bool isAwaited)
    {
        own.Tear();
        if (!isAwaited) link.Leave(mayReturn: false);
        link.Pump();
    }

    /// <summary>The other player's link tears. His place is kept.</summary>
    public void LoseRival()
    {
        link.Tear();
        link.Pump();
    }

    /// <summary>The player's game finds another one, and is the first there.</summary>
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
