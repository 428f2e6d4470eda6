using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Tamsel.UI;

namespace Kelthorn.Tests.Services;

/// <summary>Tests the desktop notifications that appear while the player is using another program.</summary>
public sealed class CallTest
{
    private const string Parcel = "Your parcel is open", Shop = "The shop has something for you";

    private StartedGame game = null!;

    private Platform Machine => game.Stage.Stage.Platform;

    private IEnumerable<string> Calls => Machine.Notices.Shown.Select(static notice => notice.Title);

    [SetUp]
    public void Start()
    {
        game = new();
        Machine.Notices.IsAvailable = true;
        ProfileManager.Profile.GiftParams = new GiftParams[ProfileData.GiftSlotCount];
        ((TimedStall)ShopState.FindStall(PriceCurrency.Free)!).UpdateLots();
        game.Stage.Run(1);
    }

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void ParcelThatOpensMeanwhileCallsThePlayerBack()
    {
        SetParcel(0, secondsLeft: -5);
        game.Stage.Run(1);
        Machine.IsInFront = false;
        SetParcel(1, secondsLeft: 3);

        game.Stage.Run(2.5);
        Assert.That(Calls, Is.Empty, "the player already knows about the first gift, and the second isn't ready yet");
        game.Stage.Run(1.5);
        Assert.That(Calls, Is.EqualTo(new[] { Parcel }));

        Machine.Notices.Click(Machine.Notices.Shown[0].Number);
        game.Stage.Run(1);
        Assert.That((Machine.IsInFront, Calls.Count()), Is.EqualTo((true, 0)));
        Machine.IsInFront = false;
        game.Stage.Run(20);
        Assert.That(Calls, Is.Empty, "the same gifts aren't announced again");
    }

    [Test]
    public void OneCallAtATimeAndNoneForWhatIsGone()
    {
        foreach (var lot in ShopState.Data.SavedFreeShopLots.ToArray()) ShopState.Data.SavedFreeShopLots.Remove(lot);
        game.Stage.Run(1);
        Machine.IsInFront = false;
        SetParcel(0, secondsLeft: 0);
        ((TimedStall)ShopState.FindStall(PriceCurrency.Free)!).UpdateLots();

        game.Stage.Run(5);
        Assert.That(Calls, Is.EqualTo(new[] { Parcel }));
        game.Stage.Run(10);
        Assert.That(Calls, Is.EqualTo(new[] { Shop }));

        ShopState.Data.SavedFreeShopLots.Clear();
        game.Stage.Run(1);
        Assert.That(Calls, Is.Empty);
    }

    [TestCase(true)]
    [TestCase(false)]
    public void WhoSwitchesThemOffOrHasNoServiceHearsNothing(bool hasService)
    {
        Machine.Notices.IsAvailable = hasService;
        UiController.Open(SettingsPopup.PageName);
        game.Stage.Run(0.5);
        var row = game.Stage.Stage.FindAll<Toggle>().SingleOrDefault(static toggle => toggle.Object.IsActive && toggle.Transform.Parent!.Object.Name == "lbl_notifications");
        Assert.That(row is not null, Is.EqualTo(hasService));
        row?.OnSubmit();
        Machine.IsInFront = false;
        SetParcel(0, secondsLeft: 0);
        game.Stage.Run(2);
        Assert.That(Calls, Is.Empty);
        Assert.That(SaveProvider.LoadBlockedNotifications(), Has.Count.EqualTo(hasService ? Enum.GetValues<NotificationType>().Length : 0));
    }

    private static void SetParcel(int slot, double secondsLeft)
    {
        var gift = new GiftParams(nameof(GiftType.Gift1), 1, IsStarted: true, TimeManager.UtcNow);
        ProfileManager.Profile.GiftParams[slot] = gift with { StartDate = TimeManager.UtcNow.AddSeconds(secondsLeft) - ProfileManager.GetTimeLeft(gift) };
    }
}
