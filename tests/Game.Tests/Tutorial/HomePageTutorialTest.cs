using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>Tests the part of the tutorial that starts at player level 2 and introduces the home page and its menus.</summary>
public class HomePageTutorialTest
{
    /// <summary>
    /// Maximum number of calls to <see cref="FollowTutorial"/> per tutorial step. Some calls only wait for popups and transitions.
    /// </summary>
    private const int MaxActions = 40;

    private readonly List<string> errors = [];
    private Device device;
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private static CustomizeScreen Wardrobe => UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)!;

    [SetUp]
    public void SetUp()
    {
        errors.Clear();
        GameLogger.LogMessageReceived += RecordError;
        game = new(TutorialStepId.step_8_make_user_take_reward_on_level_map);
        (Profile.PlayerLevel, Profile.PlayerExp, Profile.IsStartResourcesReceived) = (2, ProfileManager.GetTotalExpForLevel(2), true);
    }

    [TearDown]
    public void TearDown()
    {
        game.Dispose();
        GameLogger.LogMessageReceived -= RecordError;
    }

    [TestCase(Device.Mouse)]
    [TestCase(Device.Keys)]
    [TestCase(Device.Pad)]
    public void TheTutorialLeadsFromTheFirstChestToADecoratedFlag(Device device)
    {
        this.device = device;
        Assert.That(GetMenuButtonNames(), Is.EqualTo(["Workshop"]));
        FollowTutorialUntil(TutorialStepId.step_9_make_user_open_chest);
        Assert.That((Profile.PlayerLevelReward, ChestProfile.GetChestValue(ChestType.Chest_tutor)), Is.EqualTo((2, 1)));

        FollowTutorialUntil(TutorialStepId.step_10_make_user_change_customization);
        var newItem = TutorialEquipItemSubStep.FindNewCustomization()!;
        Assert.That(ChestProfile.GetChestValue(ChestType.Chest_tutor), Is.Zero);

        FollowTutorialUntil(TutorialStepId.step_11_make_user_put_sticker_on_flag);
        Assert.That(Profile.CustomizationProfile.currentCustomization.Has(newItem), newItem.ToString());
        Assert.That(TutorialGuide.Current, Is.Null, "the tutorial lets the player go anywhere");
        UiController.ChangeScreen(BottomMainUI.PageName);
        game.Stage.Run(1);
        Assert.That(GetMenuButtonNames(), Is.SupersetOf(["Workshop", "Wardrobe", "Quiver", "Shop", "Chests"]));

        UiController.ChangeScreen(CustomizeScreen.PageName);
        Wardrobe.OnClick_ItemBtn(CustomizeWindowType.Flag);
        game.Stage.Run(1);
        FollowTutorialUntil(TutorialStepId.step_12_make_user_scale_sticker);
        float initialRadius = Profile.StickerPositions.Single().Radius;
        if (device != Device.Mouse) Press(KeyCode.Up, 1);
        for (int i = 0; i < MaxActions && !Profile.IsTutorCompleted; i++) FollowTutorial();
        Assert.That((Profile.IsTutorCompleted, Wardrobe.StickerEditor.Stickers.Single().Placement.Radius > initialRadius), Is.EqualTo((true, true)));
        game.Stage.Run(1);
        Assert.That(game.Stage.Stage.FindAll<Selectable>().Where(static button => !EventSystem.Current.CanUse(button)), Is.Empty);
        Assert.That(errors, Is.Empty);
    }

    [Test]
    public void AllChestsAreOpenedBeforeTheTutorialLeavesTheirPage()
    {
        ChestProfile.AddChestValue(ChestType.Chest1, 2, ChestGainSource.Tutorial);
        FollowTutorialUntil(TutorialStepId.step_10_make_user_change_customization);
        for (int i = 0; i < MaxActions && UiController.IsPageShown(ChestsScreen.PageName); i++) FollowTutorial();
        Assert.That((UiController.IsPageShown(ChestsScreen.PageName), ChestProfile.GetChestValue(ChestType.Chest1)), Is.EqualTo((false, 0)));
    }

    [Test]
    public void TheTutorialPausesUntilThePlayerReachesLevelTwo()
    {
        (Profile.PlayerLevel, Profile.PlayerExp) = (1, 0);
        game.Stage.Run(1);
        Assert.That(TutorialGuide.Current, Is.Null);
        Assert.That(game.Stage.Stage.FindAll<Selectable>().Where(static button => !EventSystem.Current.CanUse(button)), Is.Empty);
        ProfileManager.AddExperience(ProfileManager.GetTotalExpForLevel(2));
        game.Stage.Run(1);
        Assert.That(TutorialGuide.Current?.Target?.Object, Is.EqualTo(PlayerLevelPanel.I.Object));
    }

    private static IEnumerable<string> GetMenuButtonNames() =>
        from button in UiController.GetPanel(BottomMainUI.PageName)!.Object.GetAllInChildren<Button>()
        let name = button.Object.GetInChildren<Label>()?.Text
        where name is "Workshop" or "Wardrobe" or "Quiver" or "Shop" or "Chests" or "Free" or "Royal"
        select name;

    private void FollowTutorialUntil(TutorialStepId step)
    {
        for (int i = 0; i < MaxActions && Profile.CurrentTutorStep < (int)step; i++) FollowTutorial();
        Assert.That(Profile.CurrentTutorStep, Is.EqualTo((int)step));
    }

    /// <summary>Uses the control that the tutorial points at, or dismisses the topmost popup.</summary>
    private void FollowTutorial()
    {
        if (device != Device.Mouse)
        {
            if (!EventSystem.Current.ShowsFocus) Press(KeyCode.Down, -1);
            else if (TutorialGuide.Current?.Target is not null || UiController.TopPopup is not null)
                Press(KeyCode.Enter, 0);
        }
        else if (TutorialGuide.Current is { Target: { } target } guide)
        {
            game.Stage.Drag(Canvas.CenterOf(target), Canvas.CenterOf(guide.Destination ?? target), 0.3);
        }
        else if (UiController.TopPopup is { } popup) popup.Object.GetInChildren<ClickAnywhereButton>()?.Click();
        game.Stage.Run(0.3);
    }

    /// <summary>Presses a key, or pushes the stick or presses the first button if the current device is a gamepad.</summary>
    /// <param name="key">The key to press.</param>
    /// <param name="stickDirection">Direction in which to push the stick: 1 is up, -1 is down. Pass 0 to press the button instead.</param>
    private void Press(KeyCode key, int stickDirection)
    {
        foreach (bool isDown in new[] { true, false }) game.Stage.Run(0.1, CreateEvent(isDown));

        InputEvent CreateEvent(bool isDown)
        {
            if (device == Device.Keys) return new InputEvent.Key(key, isDown);
            if (stickDirection == 0) return new InputEvent.PadButton(0, 0, isDown);
            return new InputEvent.PadAxis(0, 1, isDown ? -stickDirection : 0);
        }
    }

    private void RecordError(string text, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) errors.Add(line);
    }

    public enum Device
    {
        Mouse,
        Keys,
        Pad,
    }
}
