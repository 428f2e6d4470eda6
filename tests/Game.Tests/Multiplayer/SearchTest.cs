using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Protocol;
using Kelthorn.Serialization;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>Tests the search for an opponent. The test itself acts as the other player.</summary>
public sealed class SearchTest
{
    private const double FrameLength = 1 / 60.0;
    private const int Code = 4072_1835;

    private readonly ManualClock clock = new();
    private readonly List<string> events = [];
    private HeadlessStage stage = null!;
    private PairedLink player = null!, opponent = null!;
    private MatchmakingManager matchmaking = null!;
    private double secondsPassed;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        MsgChannelFactory.Register();
        (player, opponent) = PairedLink.Create();
        (NetworkControlFactory.CreateLink, NetworkControlFactory.Clock) = (() => player, clock);
        ProfileManager.SetProfile(new());
        ProfileManager.Profile.NumOfPlayedBattles = SettingsProvider.GetMatchMakingSettings().ELOfreeBattles + 1;
        RemoteConfigManager.InitInstanceFromEmptyGameObject();

        matchmaking = stage.Add<MatchmakingManager>();
        events.Clear();
        matchmaking.RoomConnected += () => events.Add("met");
        matchmaking.GameReady += () => events.Add("ready");
        matchmaking.OpponentLeft += () => events.Add("left");
        matchmaking.FriendRoomFailed += () => events.Add("failed");

        secondsPassed = 0;
    }

    [TearDown]
    public void TearDown()
    {
        MultiplayerStuff.End();
        MsgRouter.DisposeRoom();
        ProfileManager.SetProfile(new());
        stage.Dispose();
        (NetworkControlFactory.CreateLink, NetworkControlFactory.Clock) = (null, TimeProvider.System);
    }

    [Test]
    public void TwoSearchingPlayersMeet()
    {
        matchmaking.StartSearch();
        RunUntil(() => NetworkFacade.IsInRoom);
        OpponentJoins();
        SendOpponentData(CreateOpponentData());
        RunUntil(() => events.Contains("ready"));
        var session = MultiplayerStuff.I;
        Assert.That(
            (session.IsBot, session.OwnLocation.Side, session.GetOpponentData().PlayerName, session.GetOpponentData().PlayerID),
            Is.EqualTo((false, Side.Left, "Ashling", opponent.UserId)));
    }

    /// <summary>An opponent can be found before the response times of the other server regions have been measured.</summary>
    [Test]
    public void TheNextSearchStartsInThePlayersOwnRegion()
    {
        matchmaking.StartSearch();
        RunUntil(() => NetworkFacade.IsInRoom);
        OpponentJoins();
        RunUntil(() => events.Contains("met"));
        player.Regions = [new("far", 100)];
        player.PingRegions();
        RunFor(1);
        Assert.That(NetworkFacade.HasRegions, Is.False);
    }

    [TestCase(false, 1, 2.2)]
    [TestCase(true, 6, 12.6)]
    public void ABotIsUsedIfNoPlayerIsFound(bool hasOthers, double minSeconds, double maxSeconds)
    {
        (player.IsAlone, player.CanMeetOthers) = (true, hasOthers);
        matchmaking.StartSearch();
        RunUntil(() => events.Contains("ready"));
        Assert.That((MultiplayerStuff.I.IsBot, secondsPassed >= minSeconds, secondsPassed <= maxSeconds), Is.EqualTo((true, true, true)), $"{secondsPassed} s");
    }

    [Test]
    public void ABotReplacesAPlayerWithInvalidData()
    {
        matchmaking.StartSearch();
        RunUntil(() => NetworkFacade.IsInRoom);
        OpponentJoins();
        SendOpponentData(CreateOpponentData() with { BowLevel = 1000 });
        RunUntil(() => events.Contains("ready"));
        Assert.That(MultiplayerStuff.I.IsBot);
        RunUntil(() => NetworkFacade.IsOffline);
    }

    [Test]
    public void ABotNeverReplacesAFriend()
    {
        matchmaking.StartFriendSearch(Code);
        RunUntil(() => NetworkFacade.IsInRoom);
        Assert.That(player.RoomName, Is.EqualTo("40721835"));
        RunFor(60);
        Assert.That(events, Is.Empty, "a search for a friend has no time limit");

        player.LoseConnection();
        RunUntil(() => !NetworkFacade.IsInRoom);
        RunUntil(() => NetworkFacade.IsInRoom);
        Assert.That(player.RoomName, Is.EqualTo("40721835"), "after a lost connection, the game returns to the same room");
        OpponentJoins();
        RunUntil(() => events.Contains("failed"));
        Assert.That(events, Is.EqualTo(new[] { "met", "failed" }), "the friend's data hasn't arrived");
    }

    [Test]
    public void TheSearchEndsIfTheOpponentLeavesBeforeSendingTheirData()
    {
        matchmaking.StartSearch();
        RunUntil(() => NetworkFacade.IsInRoom);
        OpponentJoins();
        RunUntil(() => events.Contains("met"));
        opponent.Leave(mayReturn: false);
        opponent.Pump();
        RunUntil(() => events.Contains("left"));
        RunFor(20);
        Assert.That(events, Is.EqualTo(new[] { "met", "left" }));
    }

    /// <summary>The opponent briefly loses the connection before the battle begins.</summary>
    [Test]
    public void AnOpponentWhoseDataHasArrivedCanReturn()
    {
        matchmaking.StartSearch();
        RunUntil(() => NetworkFacade.IsInRoom);
        OpponentJoins();
        SendOpponentData(CreateOpponentData());
        RunUntil(() => events.Contains("ready"));

        opponent.LoseConnection();
        opponent.Pump();
        RunFor(1);
        opponent.Rejoin();
        opponent.Pump();
        RunFor(10);

        Assert.That((MultiplayerStuff.I.State, MultiplayerStuff.I.Resolver.IsRealtimeDeclared), Is.EqualTo((ConnectionState.Connected, false)));
    }

    /// <summary>Data with impossible equipment is refused. An invalid name, ID or flag is replaced.</summary>
    [Test]
    public void ImpossibleStartDataIsRefusedOrCorrected()
    {
        ProfileManager.Profile.ArrowLevels = ConfigProvider.GetCloudArrowConfig().ArrowTypes.ToDictionary(static arrow => arrow.ArrowType, static _ => 3);
        var possible = OwnStartData.BuildPlayerData(new(Side.Right, 0));
        var plainArrow = possible.Arrowheads[0];
        Assert.That(StartDataCheck.IsPossible(possible));
        PlayerStartSyncData[] refused =
        [
            possible with { CharLevel = 0 }, possible with { Heart = 500 }, possible with { ShieldLevel = -1 }, possible with { FlagData = new(99, null) },
            possible with { Arrowheads = [] }, possible with { Arrowheads = [plainArrow with { Level = 99 }] },
            possible with { Arrowheads = [plainArrow, plainArrow with { Amount = 5 }] },
            possible with
            {
                RandomArrowheads = [.. possible.RandomArrowheads.Select(static arrow => arrow with { Amount = 50 }), new(ArrowheadType.Fire, 1, 50)],
            },
            possible with { Maps = [77] }, possible with { Complaints = [] }, possible with { BattleId = new('x', 1000) },
        ];
        Assert.That(refused.Select(StartDataCheck.IsPossible), Has.None.True);

        var changed = possible with
        {
            PlayerName = "<b>\n\u202E",
            PlayerID = "somebody",
            FlagData = new(1, new byte[StartDataCheck.MaxFlagBytes + 1]),
        };
        var cleaned = StartDataCheck.Clean(changed, "him");
        Assert.That((ConfigProvider.GetBotNames().Contains(cleaned.PlayerName), cleaned.PlayerID), Is.EqualTo((true, "him")));
        Assert.That(FlagPicture.Decode(cleaned.FlagData.Texture), Is.Not.Null);
    }

    private static PlayerStartSyncData CreateOpponentData() =>
        OwnStartData.BuildPlayerData(new(Side.Right, 0)) with { PlayerName = "Ashling", PlayerID = "not he" };

    private void OpponentJoins()
    {
        opponent.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        opponent.Pump();
    }

    private void SendOpponentData(PlayerStartSyncData data)
    {
        uint room = MatchmakingCallbacks.GetRoomId(player.RoomName);
        var message = new Message(MessageType.Reliable, MsgCodeName.PlayerStartSync, 0, room, data.ToBytes());
        opponent.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(message));
    }

    private void RunFor(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += FrameLength)
        {
            secondsPassed += FrameLength;
            clock.Advance(FrameLength);
            stage.Frame();
        }
    }

    /// <summary>Runs the game until a condition is true. Fails the test after a minute of game time.</summary>
    private void RunUntil(Func<bool> condition)
    {
        for (int i = 0; i < 3600 && !condition(); i++) RunFor(FrameLength / 2);
        Assert.That(condition(), $"nothing more has happened within a minute. Events so far: {string.Join(", ", events)}");
    }
}
