using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>The chests page. Shows the chests that the player has or can buy, and what each of them can contain.</summary>
public sealed class ChestsScreen : UiScreen
{
    public const string PageName = "ChestsScreen";

    /// <summary>Width of the chest list, including the page's margin on the right, in canvas units.</summary>
    private const float ListWidth = 1220 + Style.SideMargin;

    /// <summary>
    /// Additional space to the left of the chest list, in canvas units. Needed for shadows and for the selected row, which extends beyond
    /// the others.
    /// </summary>
    private const float ListLeftMargin = 60;
    private const float ListTop = 120;

    /// <summary>Width and height of the glow from which bought chests fly into their row, in canvas units.</summary>
    private const float LightSize = 420;
    private const float FadeSeconds = 0.15f;

    private static ChestType requestedChest;
    private static bool expandsRequestedChest = true;

    private readonly ChestUIScrollView chests;
    private readonly Painting light;
    private int lightRarity;

    private ChestsScreen(ChestUIScrollView chests, ChestRewardDisplayPanel display, Painting light)
    {
        (this.chests, this.light) = (chests, light);
        chests.Selected += display.ShowChest;
    }

    public override string ScreenName => PageName;

    /// <summary>Open button of the tutorial chest, or null if that chest isn't in the list.</summary>
    public Button? TutorialChestOpenButton => chests.GetChestPanel(ChestType.Chest_tutor)?.OpenBigButton;

    /// <summary>Open button of the selected chest, or null if the player has no chest of that type.</summary>
    public Button? OpenButton => chests.OpenButton;

    public static void Build(UiController pages)
    {
        ChestsScreen? screen = null;
        var make = new PageMaker(PaperWorld.Castle);
        var page = PageMaker.Screen(pages, PageName);

        var tryOn = new ChestTryOn();
        var display = ChestRewardDisplayPanel.Build(make, page, tryOn, ListWidth);
        var side = new SceneObject("List", page).Rect;
        (side.AnchorMin, side.AnchorMax) = (new(1, 0), new(1, 1));
        (side.OffsetMin, side.OffsetMax) = (new(-ListWidth - ListLeftMargin, 0), new(0, -ListTop));
        var chests = ChestUIScrollView.Build(make, side, tryOn, ListLeftMargin);

        make.TopBar(page, "lbl_chests", CloseScreen);
        ChestButtonsPanelObserver.Build(page.Object);

        var light = make.Paper.Paint(page, "Light", () => screen!.lightRarity, static (p, s, rarity) =>
        {
            var middle = Shape.P(s.X / 2, s.Y / 2);
            p.Fill(Rarity.Worlds[rarity].Tone(0.5f), Halo.GetOutline(middle, s.X / 2, s.Y / 2, rarity));
        }, "purchase");
        light.Rect.SizeDelta = new(LightSize);
        light.Alpha = 0;
        screen = page.Object.Add(new ChestsScreen(chests, display, light));
    }

    /// <summary>Opens the page and selects a chest. Call this while a transition covers the screen.</summary>
    /// <param name="chest">The chest type. If it isn't in the list, the first row is selected.</param>
    /// <param name="isExpanded">
    /// Whether to expand the row, so that it fills the list and shows all items that the chest can contain.
    /// </param>
    public static void Open(ChestType chest, bool isExpanded = true)
    {
        (requestedChest, expandsRequestedChest) = (chest, isExpanded);
        UiController.ChangeScreen(PageName);
    }

    /// <summary>
    /// Plays the purchase animation and then gives the player any milestone rewards. If the page isn't open, the rewards wait until it is
    /// opened again.
    /// </summary>
    /// <param name="chest">The chest type that was bought.</param>
    /// <param name="count">Number of chests bought. The profile must already include them.</param>
    /// <param name="delay">Time before the animation starts, in seconds.</param>
    public static void ShowPurchase(ChestType chest, int count, float delay)
    {
        if (UiController.GetPanel<ChestsScreen>(PageName)?.chests.GetChestPanel(chest) is { Object.IsActive: true } row)
            row.PurchaseFeedback(count, delay);
    }

    /// <summary>Plays the glow effect in the centre of the screen, from which bought chests fly into their row.</summary>
    /// <param name="chest">The chest type. Its rarity determines the colour of the glow.</param>
    /// <param name="seconds">How long the glow stays at full brightness, in seconds.</param>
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
        bool hasTutorialChest = ChestProfile.GetChestValue(ChestType.Chest_tutor) > 0;
        chests.FocusChest(hasTutorialChest ? ChestType.Chest_tutor : requestedChest, expandsRequestedChest);
    }

    public override void OnClose()
    {
        base.OnClose();
        light.FadeTo(0, 0);                                 // the purchase animation may still be running
        ArcherMenuModel.I.SetVisible(false);
        ArcherMenuModel.I.DressAsPlayer();
    }

    private static void CloseScreen() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);
}
