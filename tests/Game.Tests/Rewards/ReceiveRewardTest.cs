/*
 * Tests the popup that presents a single reward. The gems are credited when it is shown, and the
 * close callback runs only after the player dismisses it. If adverts are available, the popup
 * stays open after the usual key press and offers an extra reward.
 */
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class ReceiveRewardTest
{
    private StartedGame game = null!;

    private static int Gems => ProfileManager.GetResource(ResourceType.Gems);

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End()
    {
        AppState.HasAdverts = false;
        game.Dispose();
    }

    [TestCase(null, 10, TestName = "Without adverts the extra reward isn't offered")]
    [TestCase(false, 10, TestName = "A player who stops the advert doesn't receive the extra reward")]
    [TestCase(true, 15, TestName = "A player who watches the advert receives the extra reward")]
    public void ARewardIsReceivedBeforeItIsShown(bool? watches, int gain)
    {
        if (watches is { } watched) FakeAdService.EnableAdverts(_ => watched);
        int before = Gems;
        bool isClosed = false;
        ReceiveRewardPopup.ShowReward(CreateReward(10), () => isClosed = true, extraReward: CreateReward(5));
        Assert.That(Gems, Is.EqualTo(before + 10));

        // Enter after 0.3 seconds comes too early and must be ignored. The second press, half a
        // second later, is accepted.
        game.Stage.Run(0.3);
        game.Stage.Press(KeyCode.Enter);
        Assert.That(UiController.IsPageOpen(ReceiveRewardPopup.PageName), "the popup can't be closed while the card is turning");
        game.Stage.Run(0.5);
        game.Stage.Press(KeyCode.Enter);
        game.Stage.Run(1.2);

        Assert.That(isClosed, Is.EqualTo(watches is null));
        if (watches is not null)
        {
            // The advert is started through its button, and Escape then leaves the popup. The
            // balance ends at 10 + 5 gems if it was watched, otherwise at 10.
            game.Stage.Stage.FindAll<WatchRewardedVideoBlock>().Single().Object.Get<Button>()!.Click();
            game.Stage.Press(KeyCode.Escape);
            game.Stage.Run(0.5);
            Assert.That(isClosed);
        }
        Assert.That(Gems, Is.EqualTo(before + gain));

        static ResourceRewardData CreateReward(int gems) => new(ResourceType.Gems, gems, RarityType.Normal);
    }
}
