using Kelthorn.Arrows;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Tests;

[NonParallelizable]
internal sealed class LevelUnlocksTest
{
    [Test]
    public void PlayerHasWhatHisLevelsBringAndNothingElse()
    {
        using var stage = new Engine.HeadlessStage();
        ProfileManager.CreateEmptyProfile();
        var profile = ProfileManager.Profile;
        int level = profile.PlayerLevel = LevelUnlocks.GetArrowLevel(ArrowheadType.Ice);
        profile.OpenedArenas.Add(8);
        profile.OpenedMaps.Add(World.Vulcan);
        ProfileManager.SetArrowLevel(ArrowheadType.Fire, 4);
        ProfileManager.SetArrowLevel(ArrowheadType.Ghost, 1);

        LevelUnlocks.Refresh();

        Assert.Multiple(() =>
        {
            Assert.That(profile.OpenedArenas.Order(), Is.EqualTo(Enumerable.Range(1, 8).Where(arena => LevelUnlocks.GetArenaLevel(arena) <= level)));
            Assert.That(profile.OpenedMaps, Does.Contain(World.Swamp).And.Contain(World.Castle).And.No.Member(World.Vulcan));
            Assert.That(
                new[] { ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Ghost, ArrowheadType.Laser }.Select(ProfileManager.GetArrowLevel),
                Is.EqualTo(new[] { 4, 1, 0, 1 }), "kept, new, too early, from the beginning");
        });
    }
}
