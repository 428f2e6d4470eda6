using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Kelthorn.Serialization;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>
/// Tests how messages between two games are numbered, repeated and put in order. The test plays the part of the opponent's game. The player
/// is on the left.
/// </summary>
public sealed class MessagesTest
{
    private readonly List<Message> sent = [];
    private readonly List<string> heard = [];
    private HeadlessStage stage = null!;
    private PairedLink rival = null!;
    private SteppedClock clock = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        MsgChannelFactory.Register();
        (var own, rival) = PairedLink.Create();
        NetworkControlFactory.CreateLink = () => own;
        NetworkControlFactory.Clock = clock = new SteppedClock();
        sent.Clear();
        heard.Clear();
        MsgDispatcher.MessageReceived += Record;
        rival.EventReceived += (_, data) => sent.Add(MsgProvider.Parse(data));

        NetworkFacade.SignIn();
        stage.RunUntil(() => NetworkFacade.IsSignedIn);
        NetworkFacade.StartMatchmaking(strength: 900, elo: 100, arenaLevel: 1);
        rival.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        rival.Pump();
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
    public void MessagesAreNumberedAndSentAgain()
    {
        MsgRouter.Send(MsgCodeName.SceneReady);
        MsgRouter.Send(MsgCodeName.OnPlayerSuspend, true);
        MsgRouter.Send(MsgCodeName.SceneReady);
        MsgRouter.Send(MsgCodeName.Chat, new ChatMessage(ChatMsgType.Emoji, 3));
        Assert.That(Listen(), Is.EqualTo("SceneReady 0, OnPlayerSuspend 1, SceneReady 1, Chat 2"));

        Tell(MessageType.ResendPls, default, 1);
        Assert.That(Listen(), Is.EqualTo("SceneReady 1, Chat 2"));
        Tell(MessageType.ResendPls, default, 1);
        Assert.That(Listen(), Is.Empty, "the messages have only just been sent again");
        clock.Pass(0.6);
        Tell(MessageType.ResendPls, default, 1);
        Tell(MessageType.ResendPls, default, 2);
        Assert.That(Listen(), Is.EqualTo("SceneReady 1, Chat 2, Chat 2"));

        MultiplayerStuff.I.SetBot();
        MsgRouter.Send(MsgCodeName.SceneReady);
        Assert.That(Listen(), Is.Empty);
    }

    [Test]
    public void AnAnswerThatALostLinkHasSwallowedIsGivenAgainAtOnce()
    {
        MsgRouter.Send(MsgCodeName.SceneReady);
        Tell(MessageType.ResendPls, default, 0);
        rival.Tear();
        rival.Pump();
        stage.Frames(2);
        rival.Rejoin();
        rival.Pump();
        stage.Frames(2);
        Listen();
        Tell(MessageType.ResendPls, default, 0);
        Assert.That(Listen(), Is.EqualTo("SceneReady 0"));
    }

    [Test]
    public void WhatIsKeptReachesBackToTheLastTurn()
    {
        for (int turn = 0; turn < 3; turn++)
        {
            MsgProvider.Send(MsgCodeName.ArcherSwitch, null);
            MsgProvider.Send(MsgCodeName.OnCamFinishMoving, null);
        }
        Listen();
        Tell(MessageType.Reliable, MsgCodeName.OnCamFinishMoving, 0);
        Tell(MessageType.ResendPls, default, 0);
        Assert.That(Listen(), Is.EqualTo("OnCamFinishMoving 3, ArcherSwitch 4, OnCamFinishMoving 5"));
    }

    [Test]
    public void MessagesArePassedOnInOrderAndOnce()
    {
        foreach (uint number in new uint[] { 0, 0, 1, 3, 4 }) Tell(MessageType.Reliable, MsgCodeName.Ping, number);
        Assert.That((Hear(), Listen()), Is.EqualTo(("Ping Ping", "ObstStartSync1 2")), "one request covers all missing messages");
        Tell(MessageType.Reliable, MsgCodeName.OnPlayerSuspend, 9, true.ToBytes());
        Assert.That(Hear(), Is.EqualTo("OnPlayerSuspend"), "this message doesn't wait for the missing ones");

        clock.Pass(1.1);
        stage.Frames(2);
        Assert.That(Listen(), Is.EqualTo("ObstStartSync1 2"), "the missing messages are requested again");
        foreach (uint number in new uint[] { 2, 3, 4 }) Tell(MessageType.Reliable, MsgCodeName.Ping, number);
        Assert.That((Hear(), Listen()), Is.EqualTo(("Ping Ping Ping", "")));
    }

    [Test]
    public void WhatIsNoMessageOfThisRoomIsDropped()
    {
        int left = 0;
        void Count() => left++;
        MsgDispatcher.OpponentLeft += Count;
        try
        {
            rival.Raise(NetworkControl.MessageEvent, [1, 2, 3]);
            rival.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(new(MessageType.Reliable, MsgCodeName.Surrender, 0, MsgDispatcher.RoomId + 1)));
            Tell(MessageType.Reliable, MsgCodeName.Test, 0);
            Assert.That((Hear(), left), Is.EqualTo(("", 0)));
            Tell(MessageType.Reliable, MsgCodeName.Surrender, 77);
            Assert.That((Hear(), left), Is.EqualTo(("", 1)));
        }
        finally { MsgDispatcher.OpponentLeft -= Count; }
    }

    private void Record(MsgCodeName code, byte[]? data) => heard.Add($"{code}");

    /// <summary>Returns the names of the messages that the player's game has passed on since the last call.</summary>
    private string Hear()
    {
        string all = string.Join(' ', heard);
        heard.Clear();
        return all;
    }

    /// <summary>Returns the names and numbers of the messages that the player's game has sent since the last call.</summary>
    private string Listen()
    {
        rival.Pump();
        string all = string.Join(", ", sent.Select(static message => $"{message.Name} {message.Num}"));
        sent.Clear();
        return all;
    }

    /// <summary>Sends a message from the opponent's game to the player's game.</summary>
    private void Tell(MessageType type, MsgCodeName code, uint number, byte[]? data = null)
    {
        rival.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(new(type, code, number, MsgDispatcher.RoomId, data)));
        stage.Frames(1);
    }
}
