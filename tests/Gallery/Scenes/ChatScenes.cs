/*
 * Plays a duel against a bot up to the player's turn and then brings the chat, the complaint popup
 * or the pause into the state to be pictured. CreateEntry holds the common path: start the menu in
 * a language, seed the random numbers, fill in the session through PrepareDuel, load the round and
 * wait for the turn. Only then does it run the entry's own action. These actions reach the game
 * through its global instances, such as ChatController.I and RoundUI.I, so they rely on the round
 * being loaded.
 */
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>
/// Gallery screenshots of the chat in a duel. The player, Marrow, is on the left. The opponent, Thistle, is on the right.
/// </summary>
internal static class ChatScenes
{
    private const double SecondsToHomePage = 4, Timeout = 60;

    private static readonly ChatMessage ownMessage = new(ChatMsgType.Phrase, (int)PhraseType.PhraseAwesomeness1);
    private static readonly ChatMessage opponentMessage = new(ChatMsgType.Phrase, (int)PhraseType.PhraseDisapproval2);

    public static readonly IReadOnlyList<Entry> Entries =
    [
        CreateEntry("chat", static stage =>
        {
            // Both messages go out before the chat opens, so the picture has one from each side as
            // well as the open panel.
            ChatController.I.SendMessage(ownMessage);
            ChatController.I.ReceiveMessage(opponentMessage);
            Open(stage, tab: 0);
            // This emoji has to be among those PrepareDuel gives the player, or there is no such
            // button to point at.
            MenuScenes.PointAt(stage, static button => button.Object.Name == "EmojiCarrotMyRespect");
        }),
        CreateEntry("chat-words", static stage => Open(stage, tab: 1)),
        CreateEntry("chat-words-de", LangType.De, static stage => Open(stage, tab: 1)),
        CreateEntry("chat-words-ru", LangType.Ru, static stage => Open(stage, tab: 1)),
        CreateEntry("chat-words-ja", LangType.Ja, static stage => Open(stage, tab: 1)),
        CreateEntry("chat-keys", static stage =>
        {
            // Goes through the keyboard only, unlike Open, which calls Show and clicks a tab.
            BattleScenes.PressKeys(stage, KeyCode.T, KeyCode.Down, KeyCode.Down);
            stage.Run(0.3);
        }),
        CreateEntry("chat-both", static stage => SendTooManyMessages(stage, 6)),
        CreateEntry("complaints", static stage => Complain(stage, 0)),
        CreateEntry("complaint-sent", static stage => Complain(stage, 2)),
        CreateEntry("duel-pause", LangType.De, static stage => BattleScenes.PressKeys(stage, KeyCode.Escape)),
        CreateEntry("chat-silent", static stage =>
        {
            SendTooManyMessages(stage, 3);
            BattleScenes.PressKeys(stage, KeyCode.T);
            stage.Run(0.5);
        }),
    ];

    /// <summary>Opens the chat and selects a tab by its index.</summary>
    private static void Open(HeadlessStage stage, int tab)
    {
        RoundUI.I.Chat!.Show();
        stage.Run(0.4);
        // Tab buttons are named after their index, such as "0". A name that short may occur
        // elsewhere on the stage, so the search is limited to objects inside the chat.
        MenuScenes.Click(stage, button => button.Object.Name == $"{tab}" && button.Transform.IsWithin(RoundUI.I.Chat!.Transform));
    }

    /// <summary>
    /// Sends messages until the chat temporarily blocks the player. Then zooms out to show both archers and receives a reply.
    /// </summary>
    private static void SendTooManyMessages(HeadlessStage stage, double seconds)
    {
        for (int i = 0; i < 4; i++) ChatController.I.SendMessage(ownMessage);
        BattleScenes.PressKeys(stage, KeyCode.E);
        // The reply arrives 1 s before the end. With 6 seconds the wait is 4.5 s, with 3 it is 1.5
        // s, so the value has to be greater than 1.5.
        stage.Run(seconds - 1.5);
        ChatController.I.ReceiveMessage(new(ChatMsgType.Emoji, (int)EmojiType.EmojiCarrotGiveCrying));
        RoundUI.I.GetPlayerPanel(RoundController.I.GetArcher(Side.Left, 0));
        stage.Run(1);
    }

    /// <summary>Opens the popup for reporting the opponent and selects the given number of reasons.</summary>
    private static void Complain(HeadlessStage stage, int reasonCount)
    {
        MenuScenes.Click(stage, static button => button.Object.Name == "Complain");
        // Single throws unless exactly one popup is open, so a click that failed to open it ends
        // the entry here.
        var buttons = stage.Stage.FindAll<ComplaintPopupInRound>().Single().Object.GetAllInChildren<Button>();
        // The closing cross is a button too and would otherwise count as a reason.
        var answers = buttons.Where(static button => button.Object.Name != "Cross").Take(reasonCount);
        // The answers are copied to an array before the first click, because the query is lazy and
        // the clicks may change the popup it searches. A count of 0 clicks nothing and leaves the
        // popup as it opened.
        foreach (var answer in answers.ToArray()) MenuScenes.Click(stage, button => button == answer);
    }

    private static Entry CreateEntry(string name, Action<HeadlessStage> play) => CreateEntry(name, LangType.En, play);

    /// <summary>
    /// Creates a gallery entry that starts a duel against a bot, waits for the player's turn, and then performs some actions.
    /// </summary>
    private static Entry CreateEntry(string name, LangType language, Action<HeadlessStage> play) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            // Seeding comes before the duel is prepared and the scene is loaded, so that random
            // choices in both repeat from run to run.
            Rnd.Seed(3);
            PrepareDuel();
            SceneLoader.LoadScene(SceneId.Round);
            // RoundUI.Exists is tested first because the interface is there only once the round
            // has loaded. The pattern then rejects a missing archer and the bot's turn, and the
            // last test waits for the arrows to appear in the player's panel.
            stage.RunUntil(
                static () => RoundUI.Exists && RoundUI.I.CurrentArcher is { IsBot: false } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown,
                Timeout);
            stage.Run(3);
            play(stage);
        });

    /// <summary>Prepares a duel between the player and a bot.</summary>
    private static void PrepareDuel()
    {
        ProfileManager.Profile.OpenedMaps = [World.Castle];
        // The session is created before MultiplayerStuff.I is read, since the lines below fill in
        // that session.
        BotMatch.CreateSession();
        var session = MultiplayerStuff.I;
        session.OwnLocation = new(Side.Left, 0);
        MatchmakingManager.PlayerSide = (byte)Side.Left;

        var player = OwnStartData.BuildPlayerData(new(Side.Left, 0));
        // The expression changes only the customization. Everything else stays as BuildPlayerData
        // set it.
        player = player with
        {
            Customization = new()
            {
                hat = HatType.HatWizard, bow = BowType.BowKing,
                emoji =
                [
                    EmojiType.EmojiWisplingHello, EmojiType.EmojiWisplingLaugh, EmojiType.EmojiWisplingTongue,
                    EmojiType.EmojiCarrotGiveWink, EmojiType.EmojiCarrotMyRespect, EmojiType.EmojiCarrotMyFear,
                    EmojiType.EmojiDummyTen, EmojiType.EmojiDummyPopcorn, EmojiType.EmojiDummyHearts,
                ],
                phrases =
                [
                    PhraseType.PhraseBasic2, PhraseType.PhraseApproval1, PhraseType.PhraseDisapproval2,
                    PhraseType.PhraseInsolence6, PhraseType.PhraseAppeals1, PhraseType.PhraseAppeals2,
                ],
            },
        };

        session.SetPlayerData((byte)Side.Left, player);
        // The opponent starts from the player's data, so bow, emoji and phrases are the same on
        // both sides. Only name, level, location and hat differ. A change to the player's
        // customization above therefore shows on the opponent too.
        session.SetPlayerData((byte)Side.Right, player with
        {
            PlayerName = "Thistle", CharLevel = 14, Loc = new(Side.Right, 0),
            Customization = player.Customization.With(CustomizeItemType.Hat, (int)HatType.HatKnightHelmet),
        });
        BotMatch.SetMode(1);
    }
}
