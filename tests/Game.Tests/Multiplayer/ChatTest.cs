using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>A duel with a bot, come to the player's first turn.</summary>
public sealed class ChatTest
{
    private static readonly ChatMessage hello = new(ChatMsgType.Phrase, (int)PhraseType.PhraseBasic1), laugh = new(ChatMsgType.Emoji, (int)EmojiType.EmojiWisplingLaugh);

    private readonly List<ChatMessage> heard = [];
    private StartedGame game = null!;

    private static ChatController Chat => ChatController.I;

    private static ChatPopup Popup => RoundUI.I.Chat!;

    private static Archer Rival => RoundController.I.GetOpponentArcher();

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
        Rnd.Seed(1);                                                // a bot that says nothing unasked
        heard.Clear();
    }

    [TearDown]
    public void TearDown()
    {
        MultiplayerStuff.End();
        ProfileManager.SetProfile(new());
        game.Dispose();
    }

    [Test]
    public void OnePressOfAKeySaysItAndClosesTheCard()
    {
        Begin();
        Press(KeyCode.T);
        Assert.That((Popup.IsShown, RoundUI.IsCovered), Is.EqualTo((true, true)));
        Chat.MessageSent += heard.Add;
        Press(KeyCode.Down);
        Press(KeyCode.Enter);
        Assert.That(heard, Is.EqualTo(new[] { hello }));
        Assert.That((Popup.IsShown, RoundUI.IsCovered), Is.EqualTo((false, false)));
        var own = MultiplayerStuff.I.OwnLocation.Side;              // the bot may say something, too
        Assert.That(Speakers(), Does.Contain(own));
        game.Stage.Run(SettingsProvider.GetChatSettings().RecievedBubbleDuration);
        Assert.That(Speakers(), Does.Not.Contain(own));
    }

    [Test]
    public void WhoTalksTooMuchHasToBeSilent()
    {
        Begin();
        var settings = SettingsProvider.GetChatSettings();
        for (int i = 1; i < settings.MaxSpamMessages; i++) Chat.SendMessage(hello);
        game.Stage.Run(settings.SpamTimeDuration + 0.1);                // long enough ago
        Chat.SendMessage(hello);
        Assert.That(Chat.Limit.IsSilent, Is.False);
        for (int i = 1; i < settings.MaxSpamMessages; i++) Chat.SendMessage(hello);
        Press(KeyCode.T);
        Assert.That(Popup.IsShown, Is.False);
        game.Stage.Run(settings.SpamTimeDuration);
        Press(KeyCode.T);
        Assert.That(Popup.IsShown);
    }

    [Test]
    public void WhoIsMutedIsNotSeenUntilTheNextBattle()
    {
        Begin();
        Chat.IsChatMuted = true;
        Chat.ReceiveMessage(laugh);
        Assert.That(Speakers(), Is.Empty);
        Begin();
        Chat.ReceiveMessage(laugh);
        Assert.That(Speakers(), Is.EqualTo(new[] { Rival.Side }));
    }

    /// <summary>The view rises from the speaker, goes aside, down, and back to him.</summary>
    [Test]
    public void WhatIsSaidNeverJumps()
    {
        Begin();
        Chat.SendMessage(hello);
        var bubble = game.Stage.Stage.FindAll<ChatRecieveBubble>().First(static bubble => bubble.IsShown);
        var card = (RectTransform)bubble.Transform.Children[0];
        var rig = RoundCamera.I;
        rig.Behavior.StopCurrentMode();
        int ahead = bubble.Side == Side.Left ? 1 : -1;
        var last = Middle();
        foreach (var way in new Vector2[] { new(0, 8), new(12 * ahead, 0), new(0, -8), new(-12 * ahead, 0) })
            for (int i = 0; i < 30; i++)
            {
                rig.SetPosition(rig.Position.X + way.X / 30, rig.Position.Y + way.Y / 30);
                game.Stage.Frame();
                Assert.That(Vector2.Distance(Middle(), last), Is.LessThan(160), "pixels in a frame");
                last = Middle();
            }
        Assert.That(bubble.IsShown);

        Vector2 Middle() => Canvas.MiddleOf(card);
    }

    /// <summary>Whether he is asked something by the game or has pressed Escape: the keys go back to the battle when all is closed.</summary>
    [Test]
    public void APopupOverTheCardLeavesTheKeysToTheBattle()
    {
        Begin();
        Popup.Show();
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
        Popup.Hide();
        game.Stage.Run(0.5);
        Assert.That(RoundUI.IsCovered, "the popup still has them");
        StandardOverlayPopup.HideStandardPopup();
        game.Stage.Run(0.5);
        Assert.That(RoundUI.IsCovered, Is.False);
    }

    /// <summary>It says only what it has brought, and leaves a pause after each message.</summary>
    [Test]
    public void ATalkativeBotAnswers()
    {
        List<float> times = [];
        for (int seed = 1; heard.Count < 3; seed++)
        {
            Assert.That(seed, Is.LessThan(40), "no bot says anything");
            Rnd.Seed(seed);
            Begin();
            times.Clear();
            Chat.MessageReceived += Hear;
            for (int i = 0; i < 4; i++)
            {
                Chat.SendMessage(hello);
                game.Stage.Run(7);
            }
            Chat.MessageReceived -= Hear;
            Assert.That(times.Zip(times.Skip(1), static (a, b) => b - a), Has.All.GreaterThanOrEqualTo(SettingsProvider.GetAIChatSettings().MessageCooldown));
        }

        void Hear(ChatMessage message)
        {
            heard.Add(message);
            times.Add(Time.Now);
            var brought = MultiplayerStuff.I.GetOpponentData().Customization;
            var kind = message.MsgType == ChatMsgType.Emoji ? CustomizeItemType.Emoji : CustomizeItemType.Phrase;
            Assert.That(brought.GetSaid(kind).Where(static number => number != 0), Does.Contain(message.Value));
        }
    }

    [Test]
    public void ARivalsNameIsGoneForThisPlayer()
    {
        Begin();
        string name = MultiplayerStuff.I.GetOpponentData().PlayerName;
        RoundUI.I.ShowComplaints();
        game.Stage.Run(0.5);
        var answers = game.Stage.Stage.FindAll<ComplaintPopupInRound>().Single().Object.GetAllInChildren<Button>().Where(static button => button.Object.Name != "Cross").ToArray();
        answers[1].OnSubmit();
        var data = MultiplayerStuff.I.GetOpponentData();
        Assert.That((data.PlayerName, data.GetUncensoredName(), Rival.PlayerName), Is.EqualTo(("Somebody", name, "Somebody")));
        Assert.That(answers.Select(static answer => answer.Interactable), Is.EqualTo(new[] { true, false }));
    }

    [Test]
    public void TwoAtOneMachineNeedNoChat()
    {
        Begin(GameMode.WithFriendOffline);
        Press(KeyCode.T);
        Assert.That((RoundUI.I.Chat, ComplaintPopupInRound.IsAvailable), Is.EqualTo(((ChatPopup?)null, false)));
    }

    private void Begin(GameMode mode = GameMode.SinglePlayer)
    {
        MultiplayerStuff.End();
        if (mode == GameMode.SinglePlayer) BotMatch.Prepare(botLevel: 5);
        else PendingBattleMode.Set(mode);
        var former = RoundUI.Exists ? RoundUI.I : null;
        SceneLoader.LoadScene(SceneId.Round);
        Assert.That(game.Stage.RunUntil(() => RoundUI.Exists && RoundUI.I != former && RoundUI.I.CurrentArcher is { IsPlayer: true } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown, 90));
    }

    private void Press(KeyCode key) => game.Stage.Press(key, 0.3);

    private IEnumerable<Side> Speakers() =>
        game.Stage.Stage.FindAll<ChatRecieveBubble>().Where(static bubble => bubble.IsShown).Select(static bubble => bubble.Side);
}
