using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>The player's chests, what can be in them, and how to open them.</summary>
public sealed class ChestsScreen : UiScreen
{
    public const string PageName = "ChestsScreen";

    private const float ListWidth = 1220 + Style.Side, ListRoom = 60, ListTop = 120, LightSize = 420, FadeSeconds = 0.15f;

    private static ChestType wanted;
    private static bool unrollsWanted = true;

    private readonly ChestUIScrollView chests;
    private readonly Painting light;
    private int lightRarity;

    private ChestsScreen(ChestUIScrollView chests, ChestRewardDisplayPanel display, Painting light)
    {
        (this.chests, this.light) = (chests, light);
        chests.Selected += display.ShowChest;
    }

    public override string ScreenName => PageName;

    /// <summary>For the tutorial; null if he doesn't have the first chest.</summary>
    public Button? TutorialChestOpenButton => chests.GetChestPanel(ChestType.Chest_tutor)?.OpenBigButton;

    /// <inheritdoc cref="ChestUIScrollView.OpenButton"/>
    public Button? OpenButton => chests.OpenButton;

    public static void Build(UiController pages)
    {
        ChestsScreen? screen = null;
        var make = new PageMaker(PaperWorld.Castle);
        var page = PageMaker.Screen(pages, PageName);
        var tried = new ChestTryOn();
        var display = ChestRewardDisplayPanel.Build(make, page, tried, ListWidth);
        var side = new SceneObject("List", page).Rect;
        (side.AnchorMin, side.AnchorMax) = (new(1, 0), new(1, 1));
        (side.OffsetMin, side.OffsetMax) = (new(-ListWidth - ListRoom, 0), new(0, -ListTop));
        var chests = ChestUIScrollView.Build(make, side, tried, ListRoom);
        make.TopBar(page, "lbl_chests", CloseScreen);
        ChestButtonsPanelObserver.Build(page.Object);
        var light = make.Paper.Paint(page, "Light", () => screen!.lightRarity, static (p, s, rarity) =>
        {
            var middle = Shape.P(s.X / 2, s.Y / 2);
            p.Fill(Rarity.Worlds[rarity].Tone(0.5f), Halo.Opening(middle, s.X / 2, s.Y / 2, rarity));
        }, "purchase");
        light.Rect.SizeDelta = new(LightSize);
        light.Alpha = 0;
        screen = page.Object.Add(new ChestsScreen(chests, display, light));
    }

    /// <summary>Under cover, with one of them chosen.</summary>
    /// <param name="isUnrolled">All that can be in it is seen at once, and covers the others.</param>
    public static void Open(ChestType chest, bool isUnrolled = true)
    {
        (wanted, unrollsWanted) = (chest, isUnrolled);
        UiController.ChangeScreen(PageName);
    }

    /// <summary>Shows on the page that the player has bought some: they fly into their row, and rewards follow that they have earned him.
    /// If he has left the page meanwhile, those wait there.</summary>
    public static void ShowPurchase(ChestType chest, int count, float delay)
    {
        if (UiController.GetPanel<ChestsScreen>(PageName)?.chests.GetChestPanel(chest) is { Object.IsActive: true } row) row.PurchaseFeedback(count, delay);
    }

    /// <summary>A bought chest appears in the middle of the screen.</summary>
    /// <param name="seconds">Until its light goes out.</param>
    internal static void PlayPurchaseFeedback(ChestType chest, float seconds)
    {
        if (UiController.GetPanel<ChestsScreen>(PageName) is not { } screen) return;
        SoundManager.PlaySound("BuyChestAppearing");
        screen.lightRarity = GamePictures.RarityOf(chest);
        screen.light.FadeTo(1, FadeSeconds);
        screen.RunDelayed(FadeSeconds + seconds, () => screen.light.FadeTo(0, FadeSeconds));
    }

    public override void OnOpen()
    {
        if (!TopMainUI.Exists || !TopMainUI.I.IsRunning) UiController.ActivatePage(TopMainUI.PageName);
        UIBackground.I.SetBackground(BackgroundKind.ChestScreen);
        ArcherMenuModel.I.SetVisible(true);
        base.OnOpen();
        chests.UpdateChestList();
        chests.FocusChest(ChestProfile.GetChestValue(ChestType.Chest_tutor) > 0 ? ChestType.Chest_tutor : wanted, unrollsWanted);          // one's first chest comes first
    }

    public override void OnClose()
    {
        base.OnClose();
        ArcherMenuModel.I.SetVisible(false);
        ArcherMenuModel.I.DressAsPlayer();
    }

    private static void CloseScreen() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);
}
