/*
 * Checks that reaching a level with a gift credits its materials as soon as the popup is shown,
 * and that opening the gift afterwards adds nothing more.
 */
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class LevelUpTest
{
    private StartedGame game = null!;

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void TheContentsOfAGiftAreReceivedBeforeItIsOpened()
    {
        var levels = SettingsProvider.GetLevelProgressSettings().Levels.ToList();
        // Levels count from 1 and list positions from 0, so a gift at index 4 belongs to level 5.
        int levelWithGift = 1 + levels.FindIndex(static level => level.RewardType == LevelProgressRewarType.Gift);
        int before = CountMaterials();
        LevelUpPopup.ShowLevel(levelWithGift);
        int gain = CountMaterials() - before;
        Assert.That(gain, Is.Positive);
        game.Stage.Run(4);
        game.Stage.Press(KeyCode.Enter);
        game.Stage.Run(0.5);
        // An equal gain after the opening page appears proves that the animation only displays
        // what was already granted.
        Assert.That((UiController.IsPageOpen(GiftOpeningPopup.PageName), CountMaterials() - before), Is.EqualTo((true, gain)));

        static int CountMaterials() => ProfileManager.GetAllResources()
            .Where(static resource => resource.Key > ResourceType.Dust)
            .Sum(static resource => resource.Value);
    }
}
