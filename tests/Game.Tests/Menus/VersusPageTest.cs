using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Kelthorn.Tests.Multiplayer;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Tests.Menus;

/// <summary>Tests the buttons of the versus page at the moment when they start to fade in or out.</summary>
public sealed class VersusPageTest
{
    private const int PadConfirm = 0, PadBack = 1;

    private StartedGame game = null!;
    private PairedLink player = null!, opponent = null!;

    [SetUp]
    public void Start()
    {
        game = new();
        (player, opponent) = PairedLink.Create();
        NetworkControlFactory.CreateLink = () => player;
    }

    [TearDown]
    public void End()
    {
        MultiplayerStuff.End();
        MsgRouter.DisposeRoom();
        game.Dispose();
        NetworkControlFactory.CreateLink = null;
    }

    [Test]
    public void CancelDoesNotLeaveAnOpponentWhoHasJustBeenFound([Values("mouse", "Enter", "Escape", "pad confirm", "pad back")] string input)
    {
        VersusScreen.SetFriendEntry("40721835");
        UiController.ChangeScreen(VersusScreen.PageName);
        Assert.That(game.Stage.RunUntil(() => player.State == LinkState.InRoom));
        var cancel = game.Stage.Stage.FindAll<Button>().Single(static button => button.Object.GetInChildren<LocalizationItem>()?.Key == "lbl_cancel");
        cancel.Select();

        bool isFound = false;
        game.Stage.Stage.Find<MatchmakingManager>()!.RoomConnected += () => isFound = true;
        opponent.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        opponent.Pump();
        Assert.That(game.Stage.RunUntil(() => isFound));

        switch (input)
        {
            case "mouse": game.Stage.Click(cancel.Rect); break;
            case "Enter": game.Stage.Press(KeyCode.Enter); break;
            case "Escape": game.Stage.Press(KeyCode.Escape); break;
            case "pad confirm": game.Stage.PressPad(PadConfirm); break;
            case "pad back": game.Stage.PressPad(PadBack); break;
        }
        game.Stage.Run(1);
        Assert.That((player.State, UiController.IsPageShown(VersusScreen.PageName)), Is.EqualTo((LinkState.InRoom, true)));
    }

    [Test]
    public void APlayerWhoSkipsTheResultCanContinueImmediately()
    {
        VersusScreen.SetEntry(2, VersusScreen.State.Win);
        BotMatch.Prepare();
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: true);
        UiController.ChangeScreen(VersusScreen.PageName);
        game.Stage.Run(1);

        game.Stage.Frame(events: new InputEvent.Key(KeyCode.Escape, true));
        game.Stage.Frame(events: new InputEvent.Key(KeyCode.Enter, true));
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageShown(BottomMainUI.PageName), 2));
    }
}
