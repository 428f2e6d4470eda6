using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class GiftTest
{
    private const string SmallGift = nameof(GiftType.Gift1), GoldenGift = nameof(GiftType.Gift4);

    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private UIGiftOpener[] Slots => [.. game.Stage.Stage.FindAll<UIGiftManager>().Single(static row => row.Object.IsActive).GiftOpeners];

    [SetUp]
    public void Start()
    {
        game = new();
        Profile.GiftParams = new GiftParams[ProfileData.GiftSlotCount];
        Profile.NewGifts.Clear();
    }

    [TearDown]
    public void End()
    {
        AppState.HasAdverts = false;
        game.Dispose();
    }

    [Test]
    public void AWonGiftMovesToItsSlotAndCanBeStartedThere()
    {
        Win();
        Assert.That(Slots[0].HasGift, "the gift isn't lost if the game is closed now");
        Assert.That(game.Stage.RunUntil(IsResultComplete, 6));

        ClickSlot(0);
        game.Stage.Press(KeyCode.Enter);
        Assert.That(Slots[0].GetOpenState(), Is.EqualTo(GiftOpenState.InProgress));

        for (int i = 0; i < 2; i++) game.Stage.Press(KeyCode.Enter);
        game.Stage.Run(0.5);
        Assert.That(
            (Slots[0].HasGift, UiController.IsPageOpen(GiftOpenPopup.PageName), UiController.IsPageShown(VersusScreen.PageName)),
            Is.EqualTo((true, false, true)),
            "further key presses don't spend gems on the gift");
    }

    [Test]
    public void AGiftCanBeViewedAfterTheDuelAndOnTheHomePage()
    {
        Win();
        Assert.That(game.Stage.RunUntil(IsResultComplete, 6));
        ClickSlot(0);
        game.Stage.Press(KeyCode.Escape);
        game.Stage.Run(0.6);
        UiController.ChangeScreen(BottomMainUI.PageName);
        ClickSlot(0);
        Assert.That(game.Stage.Errors, Is.Empty);
        Assert.That(ExtraLayerUI.I.FindShown(ResourceType.Gems)?.IsShown, Is.True);
    }

    [Test]
    public void ADoubleClickThatStartsAGiftCostsNothing()
    {
        ProfileManager.SetResource(ResourceType.Gems, 9, ResourceGainSource.CheatPanel);
        ProfileManager.SetGiftParams(0, new(SmallGift, 1, false, DateTime.MinValue));
        ClickSlot(0);
        var startButton = game.Stage.Stage.FindAll<Button>()
            .Single(static button => button.Object.GetInChildren<Label>() is { Text: "Start opening" }).Object.Rect;
        var position = Canvas.CenterOf(startButton);
        for (int i = 0; i < 2; i++)
        {
            game.Stage.Click(position);
        }
        Assert.That((Slots[0].GetOpenState(), ProfileManager.GetResource(ResourceType.Gems)), Is.EqualTo((GiftOpenState.InProgress, 9)));
    }

    /// <summary>Only one gift's timer can run at a time, and it can take hours.</summary>
    [Test]
    public void PressingASlotTwiceDoesNotStartItsGift()
    {
        ProfileManager.SetGiftParams(0, new(SmallGift, 1, false, DateTime.MinValue));
        game.Stage.Press(KeyCode.Up);
        Slots[0].Object.Get<Button>()!.Click();
        game.Stage.Press(KeyCode.Enter);
        Assert.That(Slots[0].GetOpenState(), Is.EqualTo(GiftOpenState.NotStarted));
    }

    [Test]
    public void AGiftCanBeStartedAsSoonAsTheOtherIsReady()
    {
        ProfileManager.SetGiftParams(0, new(GoldenGift, 1, true, TimeManager.UtcNow));
        ProfileManager.SetGiftParams(1, new(SmallGift, 1, false, DateTime.MinValue));
        ClickSlot(1);
        Assert.That(HasStartButton, Is.False);
        ProfileManager.SetGiftParams(0, new(GoldenGift, 1, true, DateTime.MinValue));
        game.Stage.Run(0.1);
        Assert.That(HasStartButton);

        bool HasStartButton() => game.Stage.Stage.FindAll<Label>().Any(static label => label is { Object.IsActive: true, Text: "Start opening" });
    }

    [Test]
    public void APopupKeepsItsGemCounterIfTheGiftBelowItIsReady()
    {
        ProfileManager.SetResource(ResourceType.Coins, 100_000, ResourceGainSource.CheatPanel);
        ProfileManager.SetGiftParams(0, new(GoldenGift, 1, true, TimeManager.UtcNow));
        ClickSlot(0);
        NotEnoughResPopup.Show(ResourceType.Gems, 1);
        ProfileManager.SetGiftParams(0, new(GoldenGift, 1, true, DateTime.MinValue));
        game.Stage.Run(0.5);
        Assert.That(UiController.IsPageOpen(GiftOpenPopup.PageName), Is.False);
        Assert.That(ExtraLayerUI.I.FindShown(ResourceType.Gems), Is.Not.Null);
    }

    [Test]
    public void AWonGiftIsLostIfAllSlotsAreFull()
    {
        for (int i = 0; i < ProfileData.GiftSlotCount; i++) Profile.GiftParams[i] = new(SmallGift, 1, false, DateTime.MinValue);
        ProfileManager.ResetGiftOrder();
        string lostGift = ProfileManager.TakeNextGiftSettings().Name, nextGift = ProfileManager.TakeNextGiftSettings().Name;
        ProfileManager.ResetGiftOrder();
        Win();
        Assert.That((BattleLedger.LastResult!.LostGift!.Name, ProfileManager.TakeNextGiftSettings().Name), Is.EqualTo((lostGift, nextGift)));
        Assert.That(game.Stage.RunUntil(IsResultComplete, 6));
        Assert.That(Profile.NewGifts, Is.Empty);
    }

    [Test]
    public void GiftsFillTheFreeSlotsInOrder()
    {
        Profile.GiftParams[1] = Profile.GiftParams[3] = new(SmallGift, 1, false, DateTime.MinValue);
        Profile.NewGifts.AddRange([new(GoldenGift, 2), new("Gift3", -1), new("Gift2", 1)]);
        Assert.That(ProfileManager.PlaceNewGifts(), Is.EqualTo(new[] { 0, 2 }));
        Assert.That(Profile.GiftParams.Select(static gift => gift.Name), Is.EqualTo(new[] { GoldenGift, SmallGift, "Gift3", SmallGift }));
        Assert.That(Profile.NewGifts, Is.Empty);
    }

    /// <summary>Golden gifts can be opened after eight minutes.</summary>
    [TestCase(null, GiftOpenState.NotStarted, 1, "8 min")]
    [TestCase(-7.5, GiftOpenState.InProgress, 1, "00:00:30")]
    [TestCase(-8.0, GiftOpenState.Ready, 0, "00:00:00")]
    [TestCase(-9000.0, GiftOpenState.Ready, 0, "00:00:00")]
    [TestCase(600.0, GiftOpenState.InProgress, 1, "00:08:00", TestName = "If the clock is set back, the wait starts again")]
    public void AGiftCanBeOpenedAfterItsWaitingTime(double? startMinutes, GiftOpenState state, int price, string text)
    {
        var startTime = startMinutes is { } minutes ? TimeManager.UtcNow.AddMinutes(minutes) : DateTime.MinValue;
        ProfileManager.SetGiftParams(0, new(GoldenGift, 1, startMinutes is not null, startTime));
        game.Stage.Run(0.1);
        var slot = Slots[0];
        Assert.That((slot.GetOpenState(), slot.Price, startMinutes is null ? slot.GetLockTimerText() : slot.GetTimerText()), Is.EqualTo((state, price, text)));
    }

    [TestCase(0, false)]
    [TestCase(1, true)]
    public void GemsOpenAGiftImmediately(int gems, bool isOpened)
    {
        ProfileManager.SetResource(ResourceType.Gems, gems, ResourceGainSource.CheatPanel);
        ProfileManager.SetGiftParams(0, new(SmallGift, 1, true, TimeManager.UtcNow));
        int materials = CountMaterials();
        ClickSlot(0);
        game.Stage.Press(KeyCode.Enter);
        game.Stage.Press(KeyCode.Enter);
        Assert.That((Slots[0].HasGift, CountMaterials() > materials), Is.EqualTo((!isOpened, isOpened)));

        static int CountMaterials() => Profile.ResourcesValue
            .Where(static pair => pair.Key is not (ResourceType.Coins or ResourceType.Gems))
            .Sum(static pair => pair.Value);
    }

    [TestCase(true, 1, GiftOpenState.Ready, 0)]
    [TestCase(false, 1, GiftOpenState.InProgress, 1)]
    [TestCase(true, 0, GiftOpenState.InProgress, 0)]
    public void AnAdvertShortensTheWait(bool watches, int remainingAdverts, GiftOpenState state, int remainingAfterwards)
    {
        FakeAdService.EnableAdverts(_ => watches);
        Profile.CurGiftRewardedVideoCount = remainingAdverts;
        ProfileManager.SetGiftParams(0, new(GoldenGift, 1, true, TimeManager.UtcNow));
        ClickSlot(0);
        game.Stage.Stage.FindAll<WatchRewardedVideoBlock>().Single(static block => block.Object.IsActive).Object.Get<Button>()!.Click();
        game.Stage.Run(0.5);
        Assert.That((Slots[0].GetOpenState(), Profile.CurGiftRewardedVideoCount), Is.EqualTo((state, remainingAfterwards)));
        Assert.That(
            UiController.IsPageOpen(GiftOpenPopup.PageName), Is.EqualTo(state != GiftOpenState.Ready), "a gift that is ready is opened from its slot");
    }

    /// <summary>The player can watch three adverts a day to open gifts sooner.</summary>
    [TestCase(-1439, 1)]
    [TestCase(-1441, 3)]
    [TestCase(-9999, 3)]
    [TestCase(500, 1, TestName = "If the clock is set back, the 24 hours start again")]
    public void AdvertsAreAvailableAgainAfterADay(int minutes, int remainingAdverts)
    {
        (Profile.CurGiftRewardedVideoCount, Profile.GiftRewardedVideoLastReset) = (1, TimeManager.UtcNow.AddMinutes(minutes));
        game.Stage.Run(1.1);
        Assert.That((Profile.CurGiftRewardedVideoCount, Profile.GiftRewardedVideoLastReset <= TimeManager.UtcNow), Is.EqualTo((remainingAdverts, true)));
    }

    /// <summary>Records a duel as won, without playing it, and opens the result page.</summary>
    private static void Win()
    {
        VersusScreen.SetEntry(1, VersusScreen.State.Win);
        BotMatch.Prepare(botLevel: 1);
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: true);
        UiController.ChangeScreen(VersusScreen.PageName);
    }

    /// <summary>Returns whether the result page has finished its animations and shows the button for leaving it.</summary>
    private bool IsResultComplete() => game.Stage.Stage.FindAll<Button>().Any(static button => button.Object is { IsActive: true, Name: "Next" });

    private void ClickSlot(int slot)
    {
        Slots[slot].Object.Get<Button>()!.Click();
        game.Stage.Run(0.5);
    }
}
