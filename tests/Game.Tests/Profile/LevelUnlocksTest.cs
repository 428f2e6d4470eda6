using Kelthorn.Arrows;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Tests;

[NonParallelizable]
internal sealed class LevelUnlocksTest
{
    [Test]
    public void ClaimedLevelsUnlockTheirItemsAndNothingIsTakenAway()
    {
        using var stage = new Engine.HeadlessStage();
        ProfileManager.CreateEmptyProfile();
        var profile = ProfileManager.Profile;
        int claimedLevel = profile.PlayerLevelReward = LevelUnlocks.GetArrowLevel(ArrowheadType.Ice);
        profile.PlayerLevel = LevelUnlocks.GetArrowLevel(ArrowheadType.Bomb);
        profile.OpenedArenas.Add(8);
        profile.OpenedMaps.Add(World.Vulcan);
        ProfileManager.SetArrowLevel(ArrowheadType.Fire, 4);
        ProfileManager.SetArrowLevel(ArrowheadType.Ghost, 3);

        LevelUnlocks.GrantUnlocks();

        Assert.Multiple(() =>
        {
            Assert.That(
                profile.OpenedArenas.Order(),
                Is.EqualTo(Enumerable.Range(1, 8).Where(arena => arena == 8 || LevelUnlocks.GetArenaLevel(arena) <= claimedLevel)));
            Assert.That(profile.OpenedMaps, Does.Contain(World.Swamp).And.Contain(World.Castle).And.Contain(World.Vulcan).And.No.Member(World.Ice));
            Assert.That(
                new[] { ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Ghost, ArrowheadType.Bomb, ArrowheadType.Laser }
                    .Select(ProfileManager.GetArrowLevel),
                Is.EqualTo(new[] { 4, 1, 3, 0, 1 }),
                "fire and ghost keep their level, ice and laser are unlocked, the bomb's level isn't claimed yet");
        });
    }
}
