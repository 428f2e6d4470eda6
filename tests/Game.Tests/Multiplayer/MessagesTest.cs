using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Kelthorn.Serialization;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>
/// Tests message numbering, resending and ordering between two clients. The test acts as the opponent's client. The player is on the left.
/// </summary>
public sealed class MessagesTest
{
    private readonly List<Message> sent = [];
    private readonly List<string> received = [];
    private HeadlessStage stage = null!;
    private PairedLink opponent = null!;
    private ManualClock clock = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        MsgChannelFactory.Register();
        (var own, opponent) = PairedLink.Create();
        NetworkControlFactory.CreateLink = () => own;
        NetworkControlFactory.Clock = clock = new ManualClock();
        sent.Clear();
        received.Clear();
        MsgDispatcher.MessageReceived += Record;
        opponent.EventReceived += (_, data) => sent.Add(MsgProvider.Parse(data));

        NetworkFacade.SignIn();
        stage.RunUntil(() => NetworkFacade.IsSignedIn);
        NetworkFacade.StartMatchmaking(strength: 900, elo: 100, arenaLevel: 1);
        opponent.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        opponent.Pump();
        Assert.That(stage.RunUntil(() => NetworkFacade.RoomPlayerCount == 2));
        MultiplayerStuff.Create();
    }

    [TearDown]
    public void TearDown()
    {
        MsgDispatcher.MessageReceived -= Record;
        MsgRouter.DisposeRoom();
        NetworkControlFactory.Clock = TimeProvider.System;
        stage.Dispose();
        NetworkControlFactory.CreateLink = null;
    }

    [Test]
    public void MessagesAreNumberedAndSentAgainOnRequest()
    {
        MsgRouter.Send(MsgCodeName.SceneReady);
        MsgRouter.Send(MsgCodeName.OnPlayerSuspend, true);
        MsgRouter.Send(MsgCodeName.SceneReady);
        MsgRouter.Send(MsgCodeName.Chat, new ChatMessage(ChatMsgType.Emoji, 3));
        Assert.That(TakeSent(), Is.EqualTo("SceneReady 0, OnPlayerSuspend 1, SceneReady 1, Chat 2"));

        SendToPlayer(MessageType.ResendPls, default, 1);
        Assert.That(TakeSent(), Is.EqualTo("SceneReady 1, Chat 2"));
        SendToPlayer(MessageType.ResendPls, default, 1);
        Assert.That(TakeSent(), Is.Empty, "the messages have only just been sent again");
        clock.Advance(0.6);
        SendToPlayer(MessageType.ResendPls, default, 1);
        SendToPlayer(MessageType.ResendPls, default, 2);
        Assert.That(TakeSent(), Is.EqualTo("SceneReady 1, Chat 2, Chat 2"));

        MultiplayerStuff.I.SetBot();
        MsgRouter.Send(MsgCodeName.SceneReady);
        Assert.That(TakeSent(), Is.Empty);
    }

    [Test]
    public void AfterAReconnectionMessagesAreSentAgainWithoutDelay()
    {
        MsgRouter.Send(MsgCodeName.SceneReady);
        SendToPlayer(MessageType.ResendPls, default, 0);
        opponent.LoseConnection();
        opponent.Pump();
        stage.Frames(2);
        opponent.Rejoin();
        opponent.Pump();
        stage.Frames(2);
        TakeSent();
        SendToPlayer(MessageType.ResendPls, default, 0);
        Assert.That(TakeSent(), Is.EqualTo("SceneReady 0"));
    }

    [Test]
    public void MessagesAreKeptSinceTheLastTurn()
    {
        for (int turn = 0; turn < 3; turn++)
        {
            MsgProvider.Send(MsgCodeName.ArcherSwitch, null);
            MsgProvider.Send(MsgCodeName.OnCamFinishMoving, null);
        }
        TakeSent();
        SendToPlayer(MessageType.Reliable, MsgCodeName.OnCamFinishMoving, 0);
        SendToPlayer(MessageType.ResendPls, default, 0);
        Assert.That(TakeSent(), Is.EqualTo("OnCamFinishMoving 3, ArcherSwitch 4, OnCamFinishMoving 5"));
    }

    [Test]
    public void MessagesArePassedOnOnceAndInOrder()
    {
        foreach (uint number in new uint[] { 0, 0, 1, 3, 4 }) SendToPlayer(MessageType.Reliable, MsgCodeName.Ping, number);
        Assert.That((TakeReceived(), TakeSent()), Is.EqualTo(("Ping Ping", "ObstStartSync1 2")), "one request covers all missing messages");
        SendToPlayer(MessageType.Reliable, MsgCodeName.OnPlayerSuspend, 9, true.ToBytes());
        Assert.That(TakeReceived(), Is.EqualTo("OnPlayerSuspend"), "this message doesn't wait for the missing ones");

        clock.Advance(1.1);
        stage.Frames(2);
        Assert.That(TakeSent(), Is.EqualTo("ObstStartSync1 2"), "the missing messages are requested again");
        foreach (uint number in new uint[] { 2, 3, 4 }) SendToPlayer(MessageType.Reliable, MsgCodeName.Ping, number);
        Assert.That((TakeReceived(), TakeSent()), Is.EqualTo(("Ping Ping Ping", "")));
    }

    [Test]
    public void InvalidMessagesAndThoseFromOtherRoomsAreIgnored()
    {
        int surrenderCount = 0;
        void OnOpponentLeft() => surrenderCount++;
        MsgDispatcher.OpponentLeft += OnOpponentLeft;
        try
        {
            opponent.Raise(NetworkControl.MessageEvent, [1, 2, 3]);
            opponent.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(new(MessageType.Reliable, MsgCodeName.Surrender, 0, MsgDispatcher.RoomId + 1)));
            SendToPlayer(MessageType.Reliable, MsgCodeName.Test, 0);
            Assert.That((TakeReceived(), surrenderCount), Is.EqualTo(("", 0)));
            SendToPlayer(MessageType.Reliable, MsgCodeName.Surrender, 77);
            Assert.That((TakeReceived(), surrenderCount), Is.EqualTo(("", 1)));
        }
        finally { MsgDispatcher.OpponentLeft -= OnOpponentLeft; }
    }

    private void Record(MsgCodeName code, byte[]? data) => received.Add($"{code}");

    /// <summary>Returns the names of the messages delivered to the player's client since the last call, separated by spaces.</summary>
    private string TakeReceived()
    {
        string text = string.Join(' ', received);
        received.Clear();
        return text;
    }

    /// <summary>Returns the names and sequence numbers of the messages sent by the player's client since the last call.</summary>
    private string TakeSent()
    {
        opponent.Pump();
        string text = string.Join(", ", sent.Select(static message => $"{message.Name} {message.Num}"));
        sent.Clear();
        return text;
    }

    /// <summary>Sends a message from the opponent's client to the player's client and runs one frame.</summary>
    private void SendToPlayer(MessageType type, MsgCodeName code, uint number, byte[]? data = null)
    {
        opponent.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(new(type, code, number, MsgDispatcher.RoomId, data)));
        stage.Frames(1);
    }
}
