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

/// <summary>Tests the search for an opponent. The test itself plays the part of the other player.</summary>
public sealed class SearchTest
{
    private const double FrameLength = 1 / 60.0;
    private const int Code = 4072_1835;

    private readonly SteppedClock clock = new();
    private readonly List<string> told = [];
    private HeadlessStage stage = null!;
    private PairedLink own = null!, rival = null!;
    private MatchmakingManager matchmaking = null!;
    private double searched;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        MsgChannelFactory.Register();
        (own, rival) = PairedLink.Create();
        (NetworkControlFactory.CreateLink, NetworkControlFactory.Clock) = (() => own, clock);
        ProfileManager.SetProfile(new());
        ProfileManager.Profile.NumOfPlayedBattles = SettingsProvider.GetMatchMakingSettings().ELOfreeBattles + 1;
        RemoteConfigManager.InitInstanceFromEmptyGameObject();

        matchmaking = stage.Add<MatchmakingManager>();
        told.Clear();
        matchmaking.RoomConnected += () => told.Add("met");
        matchmaking.GameReady += () => told.Add("ready");
        matchmaking.OpponentLeft += () => told.Add("left");
        matchmaking.FriendRoomFailed += () => told.Add("failed");

        searched = 0;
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
    public void TwoPlayersWhoSearchFaceEachOther()
    {
        matchmaking.StartSearch();
        Wait(() => NetworkFacade.IsInRoom);
        Come();
        TellData(Rival());
        Wait(() => told.Contains("ready"));
        var session = MultiplayerStuff.I;
        Assert.That(
            (session.IsBot, session.OwnLocation.Side, session.GetOpponentData().PlayerName, session.GetOpponentData().PlayerID),
            Is.EqualTo((false, Side.Left, "Ashling", rival.UserId)));
    }

    [TestCase(false, 1, 2.2)]
    [TestCase(true, 6, 12.6)]
    public void WhoMeetsNobodyMeetsABot(bool hasOthers, double atLeast, double atMost)
    {
        (own.IsAlone, own.CanMeetOthers) = (true, hasOthers);
        matchmaking.StartSearch();
        Wait(() => told.Contains("ready"));
        Assert.That((MultiplayerStuff.I.IsBot, searched >= atLeast, searched <= atMost), Is.EqualTo((true, true, true)), $"{searched} s");
    }

    [Test]
    public void ABotTakesThePlaceOfAPlayerWhoseDataDoNotCome()
    {
        matchmaking.StartSearch();
        Wait(() => NetworkFacade.IsInRoom);
        Come();
        TellData(Rival() with { BowLevel = 1000 });
        Wait(() => told.Contains("ready"));
        Assert.That(MultiplayerStuff.I.IsBot);
        Wait(() => NetworkFacade.IsOffline);
    }

    [Test]
    public void NobodyTakesThePlaceOfAFriend()
    {
        matchmaking.StartFriendSearch(Code);
        Wait(() => NetworkFacade.IsInRoom);
        Assert.That(own.RoomName, Is.EqualTo("40721835"));
        Pass(60);
        Assert.That(told, Is.Empty, "a search for a friend has no time limit");

        own.Tear();
        Wait(() => !NetworkFacade.IsInRoom);
        Wait(() => NetworkFacade.IsInRoom);
        Assert.That(own.RoomName, Is.EqualTo("40721835"), "after a lost connection, the game returns to the same room");
        Come();
        Wait(() => told.Contains("failed"));
        Assert.That(told, Is.EqualTo(new[] { "met", "failed" }), "the friend's data hasn't arrived");
    }

    [Test]
    public void WhoLeavesBeforeHeIsKnownEndsTheSearch()
    {
        matchmaking.StartSearch();
        Wait(() => NetworkFacade.IsInRoom);
        Come();
        Wait(() => told.Contains("met"));
        rival.Leave(mayReturn: false);
        rival.Pump();
        Wait(() => told.Contains("left"));
        Pass(20);
        Assert.That(told, Is.EqualTo(new[] { "met", "left" }));
    }

    /// <summary>The opponent loses the connection for a moment before the battle begins.</summary>
    [Test]
    public void WhoIsKnownCanComeBack()
    {
        matchmaking.StartSearch();
        Wait(() => NetworkFacade.IsInRoom);
        Come();
        TellData(Rival());
        Wait(() => told.Contains("ready"));

        rival.Tear();
        rival.Pump();
        Pass(1);
        rival.Rejoin();
        rival.Pump();
        Pass(10);

        Assert.That((MultiplayerStuff.I.State, MultiplayerStuff.I.Resolver.IsRealtimeDeclared), Is.EqualTo((ConnectionState.Connected, false)));
    }

    /// <summary>Impossible equipment is refused. A name, ID or flag that isn't valid is replaced.</summary>
    [Test]
    public void NobodyCanBeWhatNoPlayerIs()
    {
        ProfileManager.Profile.ArrowLevels = ConfigProvider.GetCloudArrowConfig().ArrowTypes.ToDictionary(static arrow => arrow.ArrowType, static _ => 3);
        var possible = OwnStartData.BuildPlayerData(new(Side.Right, 0));
        var plain = possible.Arrowheads[0];
        Assert.That(StartDataCheck.IsPossible(possible));
        PlayerStartSyncData[] refused =
        [
            possible with { CharLevel = 0 }, possible with { Heart = 500 }, possible with { ShieldLevel = -1 }, possible with { FlagData = new(99, null) },
            possible with { Arrowheads = [] }, possible with { Arrowheads = [plain with { Level = 99 }] },
            possible with { Arrowheads = [plain, plain with { Amount = 5 }] },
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
        var shown = StartDataCheck.Clean(changed, "him");
        Assert.That((ConfigProvider.GetBotNames().Contains(shown.PlayerName), shown.PlayerID), Is.EqualTo((true, "him")));
        Assert.That(FlagPicture.Decode(shown.FlagData.Texture), Is.Not.Null);
    }

    private static PlayerStartSyncData Rival() => OwnStartData.BuildPlayerData(new(Side.Right, 0)) with { PlayerName = "Ashling", PlayerID = "not he" };

    private void Come()
    {
        rival.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        rival.Pump();
    }

    private void TellData(PlayerStartSyncData data)
    {
        uint room = MatchmakingCallbacks.GetRoomId(own.RoomName);
        var message = new Message(MessageType.Reliable, MsgCodeName.PlayerStartSync, 0, room, data.ToBytes());
        rival.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(message));
    }

    private void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += FrameLength)
        {
            searched += FrameLength;
            clock.Pass(FrameLength);
            stage.Frame();
        }
    }

    /// <summary>Runs the game until a condition is true. Fails after a minute.</summary>
    private void Wait(Func<bool> happened)
    {
        for (int i = 0; i < 3600 && !happened(); i++) Pass(FrameLength / 2);
        Assert.That(happened(), $"nothing more has happened within a minute. Events so far: {string.Join(", ", told)}");
    }
}
