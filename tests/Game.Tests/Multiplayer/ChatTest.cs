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

/// <summary>Tests the chat in a duel against a bot, from the player's first turn on.</summary>
public sealed class ChatTest
{
    private static readonly ChatMessage hello = new(ChatMsgType.Phrase, (int)PhraseType.PhraseBasic1);
    private static readonly ChatMessage laugh = new(ChatMsgType.Emoji, (int)EmojiType.EmojiWisplingLaugh);

    private readonly List<ChatMessage> messages = [];
    private StartedGame game = null!;

    private static ChatController Chat => ChatController.I;

    private static ChatPopup Popup => RoundUI.I.Chat!;

    private static Archer Opponent => RoundController.I.GetOpponentArcher();

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
        Rnd.Seed(1);                                        // with this seed, the bot only speaks in reply
        messages.Clear();
    }

    [TearDown]
    public void TearDown()
    {
        MultiplayerStuff.End();
        ProfileManager.SetProfile(new());
        game.Dispose();
    }

    [Test]
    public void ChoosingAMessageSendsItAndClosesTheChat()
    {
        StartBattle();
        Press(KeyCode.T);
        Assert.That((Popup.IsShown, RoundUI.IsCovered), Is.EqualTo((true, true)));

        Chat.MessageSent += messages.Add;
        Press(KeyCode.Down);
        Press(KeyCode.Enter);
        Assert.That(messages, Is.EqualTo(new[] { hello }));
        Assert.That((Popup.IsShown, RoundUI.IsCovered), Is.EqualTo((false, false)));

        var own = MultiplayerStuff.I.OwnLocation.Side;      // the bot may also be speaking
        Assert.That(GetSpeakers(), Does.Contain(own));
        game.Stage.Run(SettingsProvider.GetChatSettings().RecievedBubbleDuration);
        Assert.That(GetSpeakers(), Does.Not.Contain(own));
    }

    [Test]
    public void ADoubleClickSendsAMessageOnce()
    {
        StartBattle();
        Press(KeyCode.T);
        Chat.MessageSent += messages.Add;
        var button = Popup.Object.GetAllInChildren<ChatMsgButton>().First().Object.Rect;
        game.Stage.Click(button);
        game.Stage.Click(button);
        Assert.That(messages, Is.EqualTo(new[] { hello }));
    }

    [Test]
    public void TooManyMessagesBlockTheChatForAWhile()
    {
        StartBattle();
        var settings = SettingsProvider.GetChatSettings();
        for (int i = 1; i < settings.MaxSpamMessages; i++) Chat.SendMessage(hello);
        game.Stage.Run(settings.SpamTimeDuration + 0.1);    // the earlier messages no longer count towards the spam limit
        Chat.SendMessage(hello);
        Assert.That(Chat.Limit.IsBlocked, Is.False);
        for (int i = 1; i < settings.MaxSpamMessages; i++) Chat.SendMessage(hello);

        Press(KeyCode.T);
        Assert.That(Popup.IsShown, Is.False);
        game.Stage.Run(settings.SpamTimeDuration);
        Press(KeyCode.T);
        Assert.That(Popup.IsShown);
    }

    [Test]
    public void AMutedOpponentStaysSilentUntilTheNextBattle()
    {
        StartBattle();
        Chat.IsChatMuted = true;
        Chat.ReceiveMessage(laugh);
        Assert.That(GetSpeakers(), Is.Empty);
        StartBattle();
        Chat.ReceiveMessage(laugh);
        Assert.That(GetSpeakers(), Is.EqualTo(new[] { Opponent.Side }));
    }

    /// <summary>Moves the camera up from the speaker, to the side, down and back again.</summary>
    [Test]
    public void SpeechBubblesNeverJump()
    {
        StartBattle();
        Chat.SendMessage(hello);
        var bubble = game.Stage.Stage.FindAll<ChatRecieveBubble>().First(static bubble => bubble.IsShown);
        var card = (RectTransform)bubble.Transform.Children[0];
        var rig = RoundCamera.I;
        rig.Behavior.StopCurrentMode();

        int forwards = bubble.Side == Side.Left ? 1 : -1;
        var lastPosition = GetCentre();
        foreach (var path in new Vector2[] { new(0, 8), new(12 * forwards, 0), new(0, -8), new(-12 * forwards, 0) })
        {
            for (int i = 0; i < 30; i++)
            {
                rig.SetPosition(rig.Position.X + path.X / 30, rig.Position.Y + path.Y / 30);
                game.Stage.Frame();
                Assert.That(Vector2.Distance(GetCentre(), lastPosition), Is.LessThan(160), "movement in one frame, in pixels");
                lastPosition = GetCentre();
            }
        }
        Assert.That(bubble.IsShown);

        Vector2 GetCentre() => Canvas.CenterOf(card);
    }

    /// <summary>
    /// A popup can cover the chat, for example when the player presses Escape. Once both are closed, the keys control the battle again.
    /// </summary>
    [Test]
    public void TheBattleGetsTheKeysBackWhenAllPopupsAreClosed()
    {
        StartBattle();
        Popup.Show();
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
        Popup.Hide();
        game.Stage.Run(0.5);
        Assert.That(RoundUI.IsCovered, "the other popup is still open");
        StandardOverlayPopup.HideStandardPopup();
        game.Stage.Run(0.5);
        Assert.That(RoundUI.IsCovered, Is.False);
    }

    /// <summary>
    /// The bot only sends emojis and phrases that it has equipped, and pauses after each message. Not every bot chats, so the test tries
    /// several.
    /// </summary>
    [Test]
    public void ATalkativeBotRepliesToThePlayer()
    {
        List<float> times = [];
        for (int seed = 1; messages.Count < 3; seed++)
        {
            Assert.That(seed, Is.LessThan(40), "no bot has answered");
            Rnd.Seed(seed);
            StartBattle();
            times.Clear();
            Chat.MessageReceived += OnMessage;

            for (int i = 0; i < 4; i++)
            {
                Chat.SendMessage(hello);
                game.Stage.Run(7);
            }
            Chat.MessageReceived -= OnMessage;
            Assert.That(times.Zip(times.Skip(1), static (a, b) => b - a), Has.All.GreaterThanOrEqualTo(SettingsProvider.GetAIChatSettings().MessageCooldown));
        }

        void OnMessage(ChatMessage message)
        {
            messages.Add(message);
            times.Add(Time.Now);
            var equipped = MultiplayerStuff.I.GetOpponentData().Customization;
            var kind = message.MsgType == ChatMsgType.Emoji ? CustomizeItemType.Emoji : CustomizeItemType.Phrase;
            Assert.That(equipped.GetChatSlots(kind).Where(static number => number != 0), Does.Contain(message.Value));
        }
    }

    [Test]
    public void AComplaintHidesTheOpponentsName()
    {
        StartBattle();
        string name = MultiplayerStuff.I.GetOpponentData().PlayerName;
        RoundUI.I.ShowComplaints();
        game.Stage.Run(0.5);
        var answers = game.Stage.Stage.FindAll<ComplaintPopupInRound>().Single()
            .Object.GetAllInChildren<Button>()
            .Where(static button => button.Object.Name != "Cross").ToArray();
        answers[1].OnSubmit();
        var data = MultiplayerStuff.I.GetOpponentData();
        Assert.That((data.PlayerName, data.GetUncensoredName(), Opponent.PlayerName), Is.EqualTo(("Somebody", name, "Somebody")));
        Assert.That(answers.Select(static answer => answer.Interactable), Is.EqualTo(new[] { true, false }));
    }

    [Test]
    public void ThereIsNoChatInADuelOnOneComputer()
    {
        StartBattle(GameMode.WithFriendOffline);
        Press(KeyCode.T);
        Assert.That((RoundUI.I.Chat, ComplaintPopupInRound.IsAvailable), Is.EqualTo(((ChatPopup?)null, false)));
    }

    /// <summary>Starts a new battle and waits for the player's first turn.</summary>
    private void StartBattle(GameMode mode = GameMode.SinglePlayer)
    {
        MultiplayerStuff.End();
        if (mode == GameMode.SinglePlayer) BotMatch.Prepare(botLevel: 5);
        else PendingBattleMode.Set(mode);
        var previousUi = RoundUI.Exists ? RoundUI.I : null;
        SceneLoader.LoadScene(SceneId.Round);
        Assert.That(game.Stage.RunUntil(HasTurnBegun, 90));

        bool HasTurnBegun() =>
            RoundUI.Exists && RoundUI.I != previousUi
            && RoundUI.I.CurrentArcher is { IsPlayer: true } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown;
    }

    private void Press(KeyCode key) => game.Stage.Press(key, 0.3);

    private IEnumerable<Side> GetSpeakers() =>
        game.Stage.Stage.FindAll<ChatRecieveBubble>().Where(static bubble => bubble.IsShown).Select(static bubble => bubble.Side);
}
