using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class FreePresentsTest
{
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private static int Coins => ProfileManager.GetResource(ResourceType.Coins);

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void TheFreePresentCanBeTakenOnceInTwelveHours()
    {
        int before = Coins, amount = FreePresents.GetFreeReward().Count;
        UiController.Open(RewardADSPopup.PageName);
        game.Stage.Run(0.5);
        game.Stage.Press(KeyCode.Enter);
        Assert.That((Coins, FreePresents.Count), Is.EqualTo((before + amount, 0)));

        game.Stage.Run(0.5);
        game.Stage.Press(KeyCode.Enter);
        game.Stage.Press(KeyCode.Escape);
        game.Stage.Run(0.5);
        Assert.That((Coins, UiController.IsPageOpen(RewardADSPopup.PageName)), Is.EqualTo((before + amount, false)));

        TimeManager.I.DebugOffset = new(11, 59, 0);
        Assert.That(FreePresents.Count, Is.Zero);
        TimeManager.I.DebugOffset = new(12, 0, 1);
        Assert.That(FreePresents.Count, Is.EqualTo(1));
    }

    [Test]
    public void AClockThatWasAheadDoesNotProlongTheWait()
    {
        (Profile.TakeNoADSFreeReward, Profile.RewardFreeLatsReset) = (true, TimeManager.UtcNow.AddDays(400));
        Assert.That((FreePresents.Count, FreePresents.FreeRewardTimeLeft.TotalHours), Is.EqualTo((0, 12.0)).Within(0.01));
        TimeManager.I.DebugOffset = new(12, 0, 1);
        Assert.That(FreePresents.Count, Is.EqualTo(1));
    }
}
