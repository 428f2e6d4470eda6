using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class LevelUpTest
{
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private static bool IsShown => UiController.IsPageOpen(LevelUpPopup.PageName);

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void NewLevelsHandOutWhatTheyBringAndEscapeLeavesTheRest()
    {
        ProfileManager.SetArrowLevel(ArrowheadType.Fire, 4);
        (Profile.PlayerLevel, Profile.PlayerLevelReward) = (4, 1);
        UiController.ChangeScreen(BottomMainUI.PageName);
        Assert.That(game.Stage.RunUntil(static () => IsShown, 3));
        Assert.That((ChestProfile.GetChestValue(ChestType.Chest_tutor_lvlUP), Profile.PlayerLevelReward), Is.EqualTo((1, 2)), "booked before it is shown");

        Press(KeyCode.Enter);
        game.Stage.Run(1);
        Press(KeyCode.Enter);
        game.Stage.Run(0.6);
        Assert.That((IsShown, Profile.PlayerLevelReward, ProfileManager.GetArrowLevel(ArrowheadType.Fire)), Is.EqualTo((true, 3, 4)));
        Press(KeyCode.Escape);
        game.Stage.Run(3);
        Assert.That((IsShown, Profile.PlayerLevelReward), Is.EqualTo((false, 3)));

        UiController.ChangeScreen(BottomMainUI.PageName);
        Assert.That(game.Stage.RunUntil(static () => IsShown, 3));
        Assert.That((Profile.PlayerLevelReward, Profile.OpenedArenas), Is.EqualTo((4, new[] { 1, 2 })));
    }

    [Test]
    public void AGiftIsOpenedInTheSameStep()
    {
        const int withGift = 15;
        int before = Materials();
        LevelUpPopup.ShowLevel(withGift);
        int gain = Materials() - before;
        Assert.That(gain, Is.Positive);
        game.Stage.Run(4);
        Press(KeyCode.Enter);
        game.Stage.Run(0.5);
        Assert.That((UiController.IsPageOpen(GiftOpeningPopup.PageName), Materials() - before), Is.EqualTo((true, gain)));

        static int Materials() => ProfileManager.GetAllResources().Where(static resource => resource.Key > ResourceType.Dust).Sum(static resource => resource.Value);
    }

    private void Press(KeyCode key)
    {
        game.Stage.Run(0.05, new InputEvent.Key(key, true));
        game.Stage.Run(0.05, new InputEvent.Key(key, false));
    }
}
