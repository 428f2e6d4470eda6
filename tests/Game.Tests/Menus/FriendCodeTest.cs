using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Protocol;
using Kelthorn.Serialization;
using Kelthorn.Tests.Multiplayer;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Menus;

/// <summary>Tests the popup for entering a friend's code, and what happens between the search and the battle.</summary>
public sealed class FriendCodeTest
{
    /// <summary>Gamepad button numbers.</summary>
    private const int Left = 13, Right = 14, Down = 12, Confirm = 0, Back = 1;

    private StartedGame game = null!;
    private PairedLink player = null!, friend = null!;

    [SetUp]
    public void SetUp()
    {
        game = new();
        (player, friend) = PairedLink.Create();
        NetworkControlFactory.CreateLink = () => player;
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        game.Stage.Run(1);
        UiController.Open(InviteBattleFriendPopup.PageName);
        game.Stage.Run(1);
    }

    [TearDown]
    public void TearDown()
    {
        MultiplayerStuff.End();
        MsgRouter.DisposeRoom();
        ProfileManager.SetProfile(new());                   // other tests don't expect a random slot in the quiver
        game.Dispose();
        NetworkControlFactory.CreateLink = null;
    }

    [TestCase("40721835", "40721835")]
    [TestCase(" 4072 1835\n", "40721835")]
    [TestCase("4072183\n", null)]
    [TestCase("407218355", null)]
    [TestCase("4072183x", null)]
    [TestCase("४०७२१८३५", null)]
    [TestCase("", null)]
    public void ACodeHasEightDigits(string text, string? code) => Assert.That(CodeField.Parse(text), Is.EqualTo(code));

    [Test]
    public void TypingReplacesTheRandomCode()
    {
        var field = game.Stage.Stage.Find<CodeField>()!;
        Assert.That(CodeField.Parse(field.Input.Text), Is.Not.Null);
        game.Stage.Run(0.2, new InputEvent.Text("4072183"));
        Assert.That((field.Input.Text, field.IsComplete), Is.EqualTo(("4072183", false)));
        game.Stage.Press(KeyCode.Enter);
        game.Stage.Run(1);
        Assert.That(UiController.IsPageOpen(InviteBattleFriendPopup.PageName), "seven digits aren't enough");

        game.Stage.Press(KeyCode.Backspace);
        game.Stage.Run(0.2, new InputEvent.Text("35"));
        game.Stage.Press(KeyCode.Enter);
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageShown(VersusScreen.PageName)));
        Assert.That((VersusScreen.FriendRoomCode, VersusScreen.EntryState), Is.EqualTo((40721835, VersusScreen.State.SearchingFriend)));
    }

    [Test]
    public void TheFirstClickSelectsTheCodeAndTheNextOneDigit()
    {
        var field = game.Stage.Stage.Find<CodeField>()!;
        game.Stage.Click(field.Input.Rect);
        game.Stage.Run(1, new InputEvent.Text("40721835"));
        Assert.That(field.Input.Text, Is.EqualTo("40721835"));
        game.Stage.Click(field.Input.Rect);
        game.Stage.Run(0.2, new InputEvent.Text("6"));
        Assert.That(field.Input.Text, Is.EqualTo("40726835"));
    }

    [Test]
    public void APastedOrTypedCodeReplacesTheCurrentText([Values] bool isPasted)
    {
        var field = game.Stage.Stage.Find<CodeField>()!.Input;
        if (isPasted) game.Stage.Run(0.2, new InputEvent.Text("123"));
        else game.Stage.Click(Canvas.CenterOf(field.Rect) + new Vector2(0, 100));
        game.Stage.Stage.Platform.Clipboard = "4072 1835";
        game.Stage.Run(0.2, isPasted
            ? [new InputEvent.Key(KeyCode.LeftControl, true), new InputEvent.Key(KeyCode.V, true)]
            : [new InputEvent.Text("40721835")]);
        Assert.That(field.Text, Is.EqualTo("40721835"));
    }

    [Test]
    public void EscapeUndoesTypingBeforeItClosesThePopup([Values] bool typesFirst)
    {
        var field = game.Stage.Stage.Find<CodeField>()!.Input;
        string textBefore = field.Text;
        if (typesFirst)
        {
            game.Stage.Run(0.2, new InputEvent.Text("4072"));
            game.Stage.Press(KeyCode.Escape);
            Assert.That((UiController.IsPageOpen(InviteBattleFriendPopup.PageName), field.Text), Is.EqualTo((true, textBefore)));
        }
        game.Stage.Press(KeyCode.Escape);
        game.Stage.Run(1);
        Assert.That(UiController.IsPageOpen(InviteBattleFriendPopup.PageName), Is.False);
    }

    [Test]
    public void ADoublePressDoesNotSearchWithTheSuggestedCode()
    {
        ProfileManager.Profile.PlayerLevel = 2;
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        game.Stage.Stage.Find<UIRoulette>()!.ScrollToElement(ArenaNumbers.ToSlot(GlobalValues.FriendOfflineArenaId));
        game.Stage.Run(1);
        game.Stage.Stage.FindAll<Button>().Single(static button => button.Object.GetInChildren<LocalizationItem>()?.Key == "lbl_entercode").Select();
        for (int i = 0; i < 2; i++) game.Stage.Press(KeyCode.Enter, 0.1);
        game.Stage.Run(1);
        Assert.That(UiController.IsPageOpen(InviteBattleFriendPopup.PageName));
    }

    /// <summary>The player may close the popup to look up the remaining digits.</summary>
    [Test]
    public void AnIncompleteCodeIsKeptWhenThePopupCloses()
    {
        game.Stage.Run(0.2, new InputEvent.Text("4072"));
        UiController.Close(InviteBattleFriendPopup.PageName);
        game.Stage.Run(1);
        UiController.Open(InviteBattleFriendPopup.PageName);
        game.Stage.Run(1);
        game.Stage.Run(0.2, new InputEvent.Text("1835"));
        Assert.That(game.Stage.Stage.Find<CodeField>()!.Input.Text, Is.EqualTo("40721835"));
    }

    [Test]
    public void AGamepadCanChangeTheDigits()
    {
        var field = game.Stage.Stage.Find<CodeField>()!.Input;
        field.Text = "40721839";
        for (int i = 0; i < 8; i++) PressPad(Left);
        PressPad(Confirm);
        PressPad(Confirm);
        for (int i = 0; i < 9; i++) PressPad(Right);
        PressPad(Confirm);
        Assert.That(field.Text, Is.EqualTo("60721830"));

        PressPad(Down);
        Assert.That(field.IsSelected, Is.False, "the player can leave the code field");
        PressPad(Back);
        game.Stage.Run(1);
        Assert.That(UiController.IsPageOpen(InviteBattleFriendPopup.PageName), Is.False);
    }

    /// <summary>The button is still visible then, because it fades out.</summary>
    [Test]
    public void CancelDoesNotLeaveAnOpponentWhoHasJustBeenFound([Values("mouse", "Enter", "Escape", "pad confirm", "pad back")] string input)
    {
        StartSearch();
        var cancel = game.Stage.Stage.FindAll<Button>().Single(static button => button.Object.GetInChildren<LocalizationItem>()?.Key == "lbl_cancel");
        cancel.Select();
        bool isFound = false;
        game.Stage.Stage.Find<MatchmakingManager>()!.RoomConnected += () => isFound = true;
        LetFriendJoin();
        Assert.That(game.Stage.RunUntil(() => isFound));

        switch (input)
        {
            case "mouse": game.Stage.Click(cancel.Rect); break;
            case "Enter": game.Stage.Press(KeyCode.Enter); break;
            case "Escape": game.Stage.Press(KeyCode.Escape); break;
            case "pad confirm": PressPad(Confirm); break;
            case "pad back": PressPad(Back); break;
        }
        game.Stage.Run(1);
        Assert.That((player.State, UiController.IsPageShown(VersusScreen.PageName)), Is.EqualTo((LinkState.InRoom, true)));
    }

    [Test]
    public void ACancelledSearchIsReportedOnce()
    {
        StartSearch();
        for (int i = 0; i < 3; i++) game.Stage.Press(KeyCode.Escape, 0.3);
        Assert.That(CountCancelledSearches(), Is.EqualTo(1));
    }

    [Test]
    public void TheGameRecoversIfTheFriendLeavesBeforeTheBattle([Values] bool whileLoading)
    {
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
        MeetFriend();
        Assert.That(VersusScreen.PendingGameMode, Is.EqualTo(GameMode.WithFriendOnline));

        if (whileLoading) Assert.That(game.Stage.RunUntil(static () => SceneLoader.CurrentScene == SceneId.Round));
        friend.Leave(mayReturn: false);
        friend.Pump();
        game.Stage.Frame();
        if (whileLoading) player.LoseConnection();          // the friend's client was hosting the service
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(GameClosedPopup.PageName), 5));
        Assert.That(
            (UIHardBackManager.I.IsBlocked, ProfileManager.Profile.BattleInProgress, MultiplayerStuff.Exists,
                UiController.IsPageShown(TournamentScreenUI.PageName)),
            Is.EqualTo((false, false, false, true)));
        Assert.That(CountCancelledSearches(), Is.Zero);
    }

    [Test]
    public void NoArrowsStayBehindIfTheFriendLeavesDuringTheRoulette()
    {
        ProfileManager.Profile.QuiverSlots = [new(ArrowheadType.Empty, QuiverSlotType.Random)];
        ProfileManager.Profile.ArrowLevels[ArrowheadType.Fire] = 1;
        MeetFriend();
        var frame = game.Stage.Stage.Find<ArrowRandomizer>()!.Transform;
        Assert.That(game.Stage.RunUntil(IsArrowFlying));
        friend.Leave(mayReturn: false);
        friend.Pump();
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(GameClosedPopup.PageName), 5));
        Assert.That(IsArrowFlying(), Is.False);

        bool IsArrowFlying() => frame.Children.Any(static child => child.Object.Get<ArrowSlot>() is not null);
    }

    /// <summary>Searches for the friend until both players are shown on the versus page.</summary>
    private void MeetFriend()
    {
        StartSearch();
        LetFriendJoin();
        game.Stage.Run(0.2);

        var data = OwnStartData.BuildPlayerData(new(Side.Right, 0));
        var message = new Message(MessageType.Reliable, MsgCodeName.PlayerStartSync, 0, MsgDispatcher.RoomId, data.ToBytes());
        friend.Raise(NetworkControl.MessageEvent, MsgProvider.Serialize(message));
        Assert.That(game.Stage.RunUntil(static () => UIHardBackManager.I.IsBlocked), "both players are shown on the versus page");
    }

    private void StartSearch()
    {
        game.Stage.Press(KeyCode.Enter);
        Assert.That(game.Stage.RunUntil(() => player.State == LinkState.InRoom));
    }

    private void LetFriendJoin()
    {
        friend.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        friend.Pump();
    }

    /// <summary>Returns how many cancelled searches the game has reported to analytics.</summary>
    private int CountCancelledSearches() =>
        File.ReadLines(Path.Combine(game.Stage.Stage.Platform.DataFolder, "analytics.log")).Count(static line => line.Contains("cancel_search"));

    private void PressPad(int button) => game.Stage.PressPad(button, 0.3);
}
