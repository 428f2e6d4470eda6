using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Shop;

/// <summary>
/// Shop screen with a horizontally scrolling row of market stalls, one for each shop section. The tabs above the row scroll to a section.
/// </summary>
public sealed class ShopScreen : UiScreen
{
    public const string PageName = "ShopScreen";

    private const float Top = 196, Bottom = 36, StallGap = 28;
    private const float TabTop = 122, TabHeight = 52, TabGap = 8;

    /// <summary>Space above the stalls for their shadows, in canvas units.</summary>
    private const float Margin = 20;

    /// <summary>
    /// Section to scroll to when the shop next opens. If null, the shop keeps its scroll position, for example when the player returns from
    /// the chests page.
    /// </summary>
    private static PriceCurrency? requestedSection;

    private readonly PageMaker make;
    private readonly ScrollView stallScroll;
    private readonly RectTransform tabRow;
    private List<(ShopSectionGridUI Grid, SectionButton Tab)> sections = [];
    private int currentIndex = -1;

    /// <summary>
    /// Target of the most recent automatic scroll: the stall, its scroll position, the viewport width and the remaining distance. Null
    /// after the player has scrolled manually.
    /// </summary>
    private (ShopSectionGridUI Stall, float TargetX, float ViewWidth, float Distance)? scrollTarget;

    private ShopScreen(PageMaker make, ScrollView stallScroll, RectTransform tabRow)
    {
        this.make = make;
        this.stallScroll = stallScroll;
        this.tabRow = tabRow;
        stallScroll.ValueChanged += _ => OnScroll();
    }

    public override string ScreenName => PageName;

    public static void Build(UiController pages)
    {
        var make = new PageMaker(PaperWorld.Castle);
        var page = PageMaker.Screen(pages, PageName);

        var stallScroll = ScrollView.Create(page, "Lane", horizontal: true, vertical: false);
        stallScroll.Object.Rect.Stretch(top: Top - Margin);
        stallScroll.Content.Object.Add(new HorizontalLayout
        {
            Spacing = StallGap,
            Padding = new(Style.SideMargin, Margin, Style.SideMargin, Bottom),
            Stretches = true,
        });
        stallScroll.Content.Object.Add(new SizeFitter { FitsWidth = true });

        make.TopBar(page, "lbl_shop", Leave);

        var tabRow = new SceneObject("Sections", page).Rect;
        (tabRow.AnchorMin, tabRow.AnchorMax) = (new(0, 1), new(1, 1));
        (tabRow.OffsetMin, tabRow.OffsetMax) = (new(Style.SideMargin, -TabTop - TabHeight), new(-Style.SideMargin, -TabTop));
        tabRow.Object.Add(new HorizontalLayout { Spacing = TabGap, Alignment = new(0, 0.5f) });
        page.Object.Add(new ShopScreen(make, stallScroll, tabRow));
    }

    /// <summary>Returns whether the shop has a section that sells the given resource.</summary>
    public static bool Sells(ResourceType resource) => ShopState.FindStall(GetSectionType(resource)) is not null;

    /// <summary>Opens the shop at the section that sells the given resource, and closes the current popup.</summary>
    public static void GoTo(ResourceType resource) => GoTo(GetSectionType(resource));

    /// <summary>
    /// Opens the shop at the given section and closes the current popup. If the shop is already open, it scrolls to the section.
    /// </summary>
    /// <param name="section">Type of the section. Pass <see cref="PriceCurrency.Any"/> to open the shop at its first section.</param>
    public static void GoTo(PriceCurrency section)
    {
        if (!OverlayPopupController.I.HasNoActivePopup()) OverlayPopupController.I.HideCurrentPopup();
        NotEnoughResPopup.Cancel();
        if (UiController.IsPageShown(PageName))
        {
            FocusSection(section);
            return;
        }
        requestedSection = section;
        UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(PageName));
    }

    /// <summary>Scrolls smoothly to the given section if the shop is open.</summary>
    public static void FocusSection(PriceCurrency section) => UiController.GetPanel<ShopScreen>(PageName)?.ScrollToSection(section, isGliding: true);

    /// <summary>Returns the card of a shop item, or null if the shop isn't visible or doesn't have the item.</summary>
    internal static ShopLotUI? FindCard(ShopLot lot) =>
        UiController.GetPanel(PageName)?.Object.GetAllInChildren<ShopLotUI>().FirstOrDefault(card => card.Lot?.IsSameItem(lot) == true);

    /// <summary>
    /// Returns the type of the shop section that sells the given resource, or <see cref="PriceCurrency.Any"/> if there is none.
    /// </summary>
    internal static PriceCurrency GetSectionType(ResourceType resource) => resource switch
    {
        ResourceType.Coins => PriceCurrency.Coins,
        ResourceType.Gems => PriceCurrency.Gems,
        ResourceType.Keys => PriceCurrency.Keys,
        _ => PriceCurrency.Any,
    };

    public override void OnOpen()
    {
        if (!TopMainUI.Exists || !TopMainUI.I.IsRunning) UiController.ActivatePage(TopMainUI.PageName);
        UIBackground.I.SetBackground(BackgroundKind.Shop);
        ArcherMenuModel.I.SetVisible(false);
        base.OnOpen();

        if (sections.Count == 0) sections = Templates.Build(() => ShopState.Stalls.Select(AddSection).ToList());
        foreach (var timed in ShopState.Stalls.OfType<TimedStall>())
        {
            timed.CheckTimer();
            timed.StartTimer();
        }
        foreach (var (grid, _) in sections) grid.SetLots();

        currentIndex = -1;
        scrollTarget = null;
        UpdateLayout();
        if (requestedSection is { } section) ScrollToSection(section, isGliding: false);
        requestedSection = null;
    }

    protected override void OnCreated() => Listen(() => ShopState.SeenSectionsChanged += UpdateLabels, () => ShopState.SeenSectionsChanged -= UpdateLabels);

    private List<(ShopSectionGridUI Grid, SectionButton Tab)> VisibleSections => sections.FindAll(static section => section.Grid.Object.ActiveSelf);

    private static void Leave() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);

    private (ShopSectionGridUI, SectionButton) AddSection(Stall stall)
    {
        var grid = ShopSectionGridUI.Build(make, stallScroll.Content, stall);
        var tab = SectionButton.Build(make, tabRow, stall.Section.SectionName);
        tab.Clicked += () => ScrollToStall(grid, isGliding: true);
        grid.Changed += OnRestocked;
        return (grid, tab);
    }

    /// <summary>Updates the page after a section has been restocked. The current section can then have new items, or none at all.</summary>
    private void OnRestocked()
    {
        if (!IsRunning) return;                             // OnOpen updates everything
        currentIndex = -1;
        if (scrollTarget is { Stall.Object.ActiveSelf: false }) scrollTarget = null;
        UpdateLayout();
        if (scrollTarget is { } target) SelectSection(VisibleSections.FindIndex(section => section.Grid == target.Stall));
    }

    /// <summary>Updates the layout of the page and hides the tabs of empty sections.</summary>
    private void UpdateLayout()
    {
        foreach (var (grid, tab) in sections) tab.Object.SetActive(grid.Object.ActiveSelf);
        LayoutGroup.RebuildNow(stallScroll.Content);
        OnScroll();
    }

    private void UpdateLabels()
    {
        foreach (var (grid, tab) in sections)
        {
            var section = grid.Stall.Section;
            bool isNew = grid.Stall is TimedStall && !ShopState.IsSectionSeen(section.SectionName);
            tab.SetMark(section.SectionType == PriceCurrency.Free ? ShopState.HasFreeLot : isNew);
        }
    }

    private void ScrollToSection(PriceCurrency section, bool isGliding)
    {
        var grid = VisibleSections.Find(shown => section != PriceCurrency.Any && shown.Grid.Stall.Section.SectionType == section).Grid;
        if (grid is not null)
        {
            ScrollToStall(grid, isGliding);
        }
        else if (!isGliding)
        {
            stallScroll.Content.AnchoredPosition = default;
            OnScroll();
        }
    }

    /// <summary>
    /// Scrolls until the stall is centred, or as close to the centre as possible. Its tab stays highlighted until the player scrolls.
    /// </summary>
    private void ScrollToStall(ShopSectionGridUI grid, bool isGliding)
    {
        var stall = grid.Object.Rect;
        float viewWidth = stallScroll.Viewport.Width;
        float stallCentre = stall.LocalPosition.X + stall.Rect.Center.X;
        float targetX = Math.Clamp(viewWidth / 2 - stallCentre, Math.Min(0, viewWidth - stallScroll.Content.Width), 0);

        if (isGliding)
        {
            stallScroll.Reveal(stall, (viewWidth - stall.Width) / 2);
        }
        else
        {
            stallScroll.StopMovement();
            stallScroll.Content.AnchoredPosition = new(targetX, 0);
        }
        scrollTarget = (grid, targetX, viewWidth, float.MaxValue);
        SelectSection(VisibleSections.FindIndex(section => section.Grid == grid));
    }

    /// <summary>
    /// Highlights the tab of the current stall. After manual scrolling, this is the stall at an imaginary vertical line, which moves from
    /// the left edge of the viewport to the right edge as the shop scrolls from start to end. This way, the first and last stalls can also
    /// become the current one.
    /// </summary>
    private void OnScroll()
    {
        float scrollX = stallScroll.Content.AnchoredPosition.X;
        float viewWidth = stallScroll.Viewport.Width;
        if (scrollTarget is { } target)
        {
            if (target.ViewWidth != viewWidth)
            {
                ScrollToStall(target.Stall, isGliding: false);
                return;
            }

            // If the distance grows, the player has started to scroll.
            float distance = MathF.Abs(target.TargetX - scrollX);
            scrollTarget = distance <= target.Distance + 1 ? target with { Distance = distance } : null;
            if (scrollTarget is not null) return;
        }

        float contentWidth = stallScroll.Content.Width;
        float lineX = contentWidth <= viewWidth ? 0 : -scrollX / (contentWidth - viewWidth) * contentWidth;
        int index = VisibleSections.FindLastIndex(section => GetLeft(section.Grid) - StallGap <= lineX);
        SelectSection(Math.Max(0, index));

        static float GetLeft(ShopSectionGridUI grid) => grid.Object.Rect.LocalPosition.X + grid.Object.Rect.Rect.Left;
    }

    private void SelectSection(int index)
    {
        var visible = VisibleSections;
        if (index == currentIndex || index >= visible.Count) return;
        currentIndex = index;
        foreach (var (grid, tab) in sections) tab.SetHighlighted(grid == visible[index].Grid);
        EventSystem.Current.FirstSelected = visible[index].Grid.FirstButton?.Object;
        ShopState.MarkSectionSeen(visible[index].Grid.Stall.Section.SectionName);
        UpdateLabels();
    }
}
