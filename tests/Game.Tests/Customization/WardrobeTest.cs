using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class WardrobeTest
{
    private string folder = "";
    private StartedGame game = null!;

    private static CustomizationProfile Items => ProfileManager.Profile.CustomizationProfile;

    [SetUp]
    public void Start()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-wardrobe-").FullName;
        game = new(dataFolder: folder);
        Items.AddNewHat(HatType.HatWizard);
        Click(WardrobeButton);
    }

    [TearDown]
    public void End()
    {
        game.Dispose();
        SafeFile.DeleteFolder(folder);
    }

    [Test]
    public void ASelectedHatIsWornAndSaved()
    {
        Assert.That(Items.GetHatState(HatType.HatWizard)!.Seen, Is.False);
        Click(FindSlot(HatType.HatWizard));
        Assert.That((OwnStartData.Build("").Customization.hat, Items.GetHatState(HatType.HatWizard)!.Seen), Is.EqualTo((HatType.HatWizard, true)));
        LeaveByKey();
        Assert.That((UiController.IsPageOpen(BottomMainUI.PageName), UiController.IsPageOpen(CustomizeScreen.PageName)), Is.EqualTo((true, false)));

        Assert.That(game.Application.Save().Wait(TimeSpan.FromSeconds(20)));
        game.Dispose();
        game = new(dataFolder: folder);
        Assert.That(Items.currentCustomization.hat, Is.EqualTo(HatType.HatWizard));
    }

    [Test]
    public void OnlyTheLastSelectedHatIsReported()
    {
        ProfileManager.Profile.IsTutorCompleted = true;
        Click(FindSlot(HatType.NoHat));
        Click(FindSlot(HatType.EarsFeather1));
        Click(FindSlot(HatType.HatWizard));
        LeaveByKey();
        game.Dispose();
        var lines = File.ReadLines(Path.Combine(folder, "analytics.log"));
        string[] reports = [.. lines.Where(static line => line.Contains("skin_", StringComparison.Ordinal))];
        Assert.That(reports, Has.Length.EqualTo(1).And.One.Contains("skin_hat_changed").And.One.Contains($"{(int)HatType.HatWizard}"));
    }

    [Test]
    public void TheTutorialAllowsOnlyOneButton()
    {
        var screen = Page.Get<CustomizeScreen>()!;
        screen.OnClick_ItemBtn(CustomizeWindowType.Bow);
        Items.AddNewBow(BowType.BowDragon);
        screen.GetRightWindow(CustomizeWindowType.Bow).ScrollToItem((int)BowType.BowDragon);
        game.Stage.Run(0.5);

        screen.LockInput();
        var bow = screen.GetRightWindow(CustomizeWindowType.Bow).GetIconPanel((int)BowType.BowDragon)!.Button;
        Click(bow);
        Assert.That(Items.currentCustomization.bow, Is.EqualTo(BowType.BowSimple));

        ButtonLock.IsExempt = button => button == bow;
        Click(bow);
        Click(screen.GetRightWindow(CustomizeWindowType.Bow).GetIconPanel((int)BowType.BowSimple)!.Button);
        Assert.That(Items.currentCustomization.bow, Is.EqualTo(BowType.BowDragon));

        ButtonLock.IsExempt = static _ => false;
        screen.UnlockInput();
        Click(screen.GetRightWindow(CustomizeWindowType.Bow).GetIconPanel((int)BowType.BowSimple)!.Button);
        Assert.That(Items.currentCustomization.bow, Is.EqualTo(BowType.BowSimple));
    }

    [Test]
    public void AHatThatThePlayerDoesNotOwnIsOnlyTriedOn()
    {
        Click(FindSlot(HatType.HatWizard));
        int owned = SettingsProvider.GetHatSettings().Hats.Count(static item => item.IsOwned());
        Click(Page.GetAllInChildren<Look.PaperSlot>().ElementAt(owned));
        Assert.That(Items.currentCustomization.hat, Is.EqualTo(HatType.HatWizard));
    }

    [Test]
    public void TheFlagFliesAwayAgainIfItsTabIsLeftTwiceInARow()
    {
        var screen = Page.Get<CustomizeScreen>()!;
        for (int i = 0; i < 2; i++)
        {
            screen.OnClick_ItemBtn(CustomizeWindowType.Flag);
            game.Stage.Run(0.1);
            screen.OnClick_ItemBtn(CustomizeWindowType.Hat);
            game.Stage.Run(0.4);
        }
        Assert.That(FlagstuffMenuController.I.Object.GetInChildren<Sketch>(), Is.Not.Null, "the second flag is still in the air");
    }

    /// <summary>The first key press must select the open tab, not the button that leaves the page.</summary>
    [Test]
    public void KeyNavigationStartsAtTheOpenTab()
    {
        Page.Get<CustomizeScreen>()!.OnClick_ItemBtn(CustomizeWindowType.Emoji);
        game.Stage.Run(0.5);
        game.Stage.Run(0.1, new InputEvent.Key(KeyCode.Down, true));
        Assert.That(EventSystem.Current.Selected?.Name, Is.EqualTo(nameof(CustomizeItemType.Emoji)));
    }

    /// <summary>If the player leaves at once, the home page hasn't closed yet and appears again.</summary>
    [Test]
    public void KeyNavigationStartsAtThePlayButtonAfterAVeryShortVisit()
    {
        LeaveByKey();
        game.Stage.Click(WardrobeButton.Rect, 0.03);
        LeaveByKey();
        game.Stage.Press(KeyCode.Down);
        Assert.That(EventSystem.Current.Selected, Is.EqualTo(UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)!.PlayButton.Object));
    }

    [Test]
    public void EnterPressesNoTabWhileThePageCloses()
    {
        for (int i = 0; i < 3; i++) game.Stage.Press(KeyCode.Down, 0.2); // to another tab
        CustomizeWindowType? opened = null;
        void Note(CustomizeWindowType tab) => opened = tab;
        CustomizeScreen.WindowChanged += Note;
        game.Stage.Press(KeyCode.Escape, 0.02);
        game.Stage.Press(KeyCode.Enter);
        CustomizeScreen.WindowChanged -= Note;
        Assert.That(opened, Is.Null);
    }

    [Test]
    public void TheWardrobeButtonHasABadgeForNewItems()
    {
        LeaveByKey();
        Assert.That(IsMarked());
        Click(WardrobeButton);
        Click(FindSlot(HatType.HatWizard));
        LeaveByKey();
        Assert.That(!IsMarked());

        Items.AddNewCustomization(CustomizeItemType.Phrase, 25);
        game.Stage.Run(1);
        Assert.That(IsMarked());

        static bool IsMarked() => WardrobeButton.Object.GetAllInChildren<UIBadge>().Single().IsShown;
    }

    private static Button WardrobeButton =>
        UiController.GetPanel(BottomMainUI.PageName)!.Object.GetAllInChildren<Button>().First(static door => door.Object.Name == "Hat");

    private static SceneObject Page => UiController.GetPanel(CustomizeScreen.PageName)!.Object;

    /// <summary>Returns the list slot of a hat that the player owns. Owned hats come first in the list.</summary>
    private static Button FindSlot(HatType hat)
    {
        var owned = SettingsProvider.GetHatSettings().HatsDefaultOrder.Where(static item => item.IsOwned()).ToList();
        return Page.GetAllInChildren<Look.PaperSlot>().ElementAt(owned.FindIndex(item => item.Type == hat));
    }

    private void Click(Button button) => game.Stage.Click(button.Rect, 1);

    private void LeaveByKey() => game.Stage.Press(KeyCode.Escape, 1);
}
