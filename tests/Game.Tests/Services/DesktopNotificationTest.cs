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
public sealed class DesktopNotificationTest
{
    private const string GiftTitle = "Your parcel is open", ShopTitle = "The shop has something for you";

    private StartedGame game = null!;

    private Platform Platform => game.Stage.Stage.Platform;

    private IEnumerable<string> ShownTitles => Platform.Notifications.Shown.Select(static notice => notice.Title);

    [SetUp]
    public void Start()
    {
        game = new();
        Platform.Notifications.IsAvailable = true;
        ProfileManager.Profile.GiftParams = new GiftParams[ProfileData.GiftSlotCount];
        ((TimedStall)ShopState.FindStall(PriceCurrency.Free)!).UpdateLots();
        game.Stage.Run(1);
    }

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void AGiftThatBecomesReadyIsAnnouncedOnce()
    {
        StartGift(0, secondsLeft: -5);
        game.Stage.Run(1);
        Platform.HasFocus = false;
        StartGift(1, secondsLeft: 3);

        game.Stage.Run(2.5);
        Assert.That(ShownTitles, Is.Empty, "the player already knows about the first gift, and the second isn't ready yet");
        game.Stage.Run(1.5);
        Assert.That(ShownTitles, Is.EqualTo(new[] { GiftTitle }));

        Platform.Notifications.NotifyClicked(Platform.Notifications.Shown[0].Number);
        game.Stage.Run(1);
        Assert.That((Platform.HasFocus, ShownTitles.Count()), Is.EqualTo((true, 0)));
        Platform.HasFocus = false;
        game.Stage.Run(20);
        Assert.That(ShownTitles, Is.Empty, "the same gifts aren't announced again");
    }

    [Test]
    public void NotificationsAppearOneAtATimeAndAreRemovedWhenOutOfDate()
    {
        foreach (var lot in ShopState.Data.SavedFreeShopLots.ToArray()) ShopState.Data.SavedFreeShopLots.Remove(lot);
        game.Stage.Run(1);
        Platform.HasFocus = false;
        StartGift(0, secondsLeft: 0);
        ((TimedStall)ShopState.FindStall(PriceCurrency.Free)!).UpdateLots();

        game.Stage.Run(5);
        Assert.That(ShownTitles, Is.EqualTo(new[] { GiftTitle }));
        game.Stage.Run(10);
        Assert.That(ShownTitles, Is.EqualTo(new[] { ShopTitle }));

        ShopState.Data.SavedFreeShopLots.Clear();
        game.Stage.Run(1);
        Assert.That(ShownTitles, Is.Empty);
    }

    [TestCase(true)]
    [TestCase(false)]
    public void NoNotificationAppearsIfTheyAreTurnedOffOrUnsupported(bool isSupported)
    {
        Platform.Notifications.IsAvailable = isSupported;
        UiController.Open(SettingsPopup.PageName);
        game.Stage.Run(0.5);
        var settingsToggle = game.Stage.Stage.FindAll<Toggle>()
            .SingleOrDefault(static toggle => toggle.Object.IsActive && toggle.Transform.Parent!.Object.Name == "lbl_notifications");
        Assert.That(settingsToggle is not null, Is.EqualTo(isSupported));
        settingsToggle?.OnSubmit();
        Platform.HasFocus = false;
        StartGift(0, secondsLeft: 0);
        game.Stage.Run(2);
        Assert.That(ShownTitles, Is.Empty);
        Assert.That(SaveProvider.LoadBlockedNotifications(), Has.Count.EqualTo(isSupported ? Enum.GetValues<NotificationType>().Length : 0));
    }

    private static void StartGift(int slot, double secondsLeft)
    {
        var gift = new GiftParams(nameof(GiftType.Gift1), 1, IsStarted: true, TimeManager.UtcNow);
        ProfileManager.Profile.GiftParams[slot] = gift with { StartDate = TimeManager.UtcNow.AddSeconds(secondsLeft) - ProfileManager.GetTimeLeft(gift) };
    }
}
