using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class LevelMapTest
{
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private static bool IsRewardShown => UiController.IsPageOpen(LevelUpPopup.PageName);

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void OldProfilesKeepTheirUnlocksAndReceiveEachLevelRewardOnce()
    {
        const int level = 12;
        (Profile.PlayerLevel, Profile.PlayerLevelReward, Profile.PlayerExp) = (level, 1, ProfileManager.GetTotalExpForLevel(level));
        Profile.OpenedArenas = [1, 2, 3];
        Profile.OpenedMaps = [World.Swamp, World.Castle, World.Ice];
        foreach (var arrow in new[] { ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Sword, ArrowheadType.Bomb }) ProfileManager.SetArrowLevel(arrow, 5);
        var reachedLevels = SettingsProvider.GetLevelProgressSettings().Levels.Take(level).ToArray();

        int gems = ProfileManager.GetResource(ResourceType.Gems), coins = ProfileManager.GetResource(ResourceType.Coins), endCount = 0;
        UiController.GetPanel<LevelMapPopup>(LevelMapPopup.PageName)!.ProgressShown += () => endCount++;

        UiController.ChangeScreen(LevelMapPopup.PageName);
        var claimedLevels = new HashSet<int>();
        Assert.That(game.Stage.RunUntil(() =>
        {
            if (IsRewardShown) game.Stage.Press(KeyCode.Enter);
            claimedLevels.Add(Profile.PlayerLevelReward);
            return endCount > 0;
        }, 120));

        Assert.Multiple(() =>
        {
            Assert.That(claimedLevels, Is.EqualTo(Enumerable.Range(1, level)), "the rewards are given level by level");
            Assert.That(ProfileManager.GetResource(ResourceType.Gems) - gems, Is.EqualTo(Sum(LevelProgressRewarType.Gem)).And.Positive);
            Assert.That(ProfileManager.GetResource(ResourceType.Coins) - coins, Is.EqualTo(Sum(LevelProgressRewarType.Gold)));
            var chests = reachedLevels.Where(static l => l.RewardType == LevelProgressRewarType.Chest).CountBy(static l => Enum.Parse<ChestType>(l.RewardName));
            foreach (var chest in chests)
                Assert.That(ChestProfile.GetChestValue(chest.Key), Is.EqualTo(chest.Value), $"{chest.Key}");
            Assert.That((Profile.OpenedArenas, Profile.OpenedMaps), Is.EqualTo((new[] { 1, 2, 3 }, new[] { World.Swamp, World.Castle, World.Ice })));
            Assert.That(ProfileManager.GetArrowLevel(ArrowheadType.Bomb), Is.EqualTo(5));
        });

        int Sum(LevelProgressRewarType type) => reachedLevels.Where(l => l.RewardType == type).Sum(static l => int.Parse(l.RewardName));
    }

    [Test]
    public void ClickingBesideTheStrengthOpensTheLevelMapToo()
    {
        var panel = PlayerLevelPanel.I.Object.Rect;
        var position = Canvas.ToPixels(panel.ToWorld(new Vector3(panel.Rect.Center + panel.Rect.Size * new Vector2(0.35f, -0.2f), 0)));
        game.Stage.Click(position);
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageShown(LevelMapPopup.PageName), 5));
    }

    [Test]
    public void EscapeClosesTheMapAndKeepsTheRemainingRewards()
    {
        (Profile.PlayerLevel, Profile.PlayerLevelReward) = (4, 1);
        UiController.ChangeScreen(LevelMapPopup.PageName);
        Assert.That(game.Stage.RunUntil(static () => IsRewardShown, 5));
        Assert.That(
            (ChestProfile.GetChestValue(ChestType.Chest_tutor_lvlUP), Profile.PlayerLevelReward), Is.EqualTo((1, 2)),
            "the reward is granted before it is shown");

        game.Stage.Press(KeyCode.Escape);
        game.Stage.Run(5);
        Assert.That((UiController.IsPageShown(LevelMapPopup.PageName), IsRewardShown, Profile.PlayerLevelReward), Is.EqualTo((false, false, 2)));

        UiController.ChangeScreen(LevelMapPopup.PageName);
        game.Stage.Run(0.3);
        game.Stage.Press(KeyCode.Escape);
        game.Stage.Run(5);
        Assert.That(
            (UiController.IsPageShown(LevelMapPopup.PageName), Profile.PlayerLevelReward), Is.EqualTo((false, 2)),
            "no reward is granted after the player has left the map");
    }

    [Test]
    public void EscapeDoesNotCloseTheMapWhileARewardIsAlreadyClosing()
    {
        (Profile.PlayerLevel, Profile.PlayerLevelReward) = (3, 1);
        UiController.ChangeScreen(LevelMapPopup.PageName);
        Assert.That(game.Stage.RunUntil(static () => IsRewardShown, 5));
        game.Stage.Run(4);
        game.Stage.Press(KeyCode.Enter, 0.02);
        game.Stage.Press(KeyCode.Escape);
        game.Stage.Run(5);
        Assert.That((UiController.IsPageShown(LevelMapPopup.PageName), IsRewardShown, Profile.PlayerLevelReward), Is.EqualTo((true, true, 3)));
    }

    [TestCase(12, 0.5f, 12.5f)]
    [TestCase(1, 0, 1)]
    public void TheRoadEndsAtThePlayersExperience(int level, float progress, float end)
    {
        int levelStart = ProfileManager.GetTotalExpForLevel(level), levelEnd = ProfileManager.GetTotalExpForLevel(level + 1);
        (Profile.PlayerLevel, Profile.PlayerLevelReward, Profile.PlayerExp) = (level, level, levelStart + (int)((levelEnd - levelStart) * progress));
        UiController.ChangeScreen(LevelMapPopup.PageName);
        game.Stage.Run(1);
        Assert.That(game.Stage.Stage.Find<LevelRoad>()!.CompletedUntil, Is.EqualTo(end).Within(0.01));
    }
}
