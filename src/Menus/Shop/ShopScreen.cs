using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Shop;

/// <summary>The market: a lane of stalls, one for each section of the shop, and their names above it.</summary>
public sealed class ShopScreen : UiScreen
{
    public const string PageName = "ShopScreen";

    private const float Top = 196, Bottom = 36, Between = 28, TabTop = 122, TabHeight = 52, TabGap = 8;

    /// <summary>For shadows above the stalls.</summary>
    private const float Margin = 20;

    /// <summary>Where the next visit begins; null for the place that the player has left, as when he comes back from the chests.</summary>
    private static PriceCurrency? wanted;

    private readonly PageMaker make;
    private readonly ScrollView stallScroll;
    private readonly RectTransform row;
    private List<(ShopSectionGridUI Grid, SectionButton Tab)> sections = [];
    private int current = -1;

    /// <summary>The stall that the lane glides to or stands at, in a window of this width, and how far it had to go when it was last looked at; null when the player moves it.</summary>
    private (ShopSectionGridUI Stall, float Goal, float Room, float Left)? guided;

    private ShopScreen(PageMaker make, ScrollView stallScroll, RectTransform row)
    {
        (this.make, this.stallScroll, this.row) = (make, stallScroll, row);
        stallScroll.ValueChanged += _ => OnScroll();
    }

    public override string ScreenName => PageName;

    public static void Build(UiController pages)
    {
        var make = new PageMaker(PaperWorld.Castle);
        var page = PageMaker.Screen(pages, PageName);
        var stallScroll = ScrollView.Create(page, "Lane", horizontal: true, vertical: false);
        stallScroll.Object.Rect.Stretch(top: Top - Margin);
        stallScroll.Content.Object.Add(new HorizontalLayout { Spacing = Between, Padding = new(Style.Side, Margin, Style.Side, Bottom), Stretches = true });
        stallScroll.Content.Object.Add(new SizeFitter { FitsWidth = true });
        make.TopBar(page, "lbl_shop", Leave);
        var row = new SceneObject("Sections", page).Rect;
        (row.AnchorMin, row.AnchorMax) = (new(0, 1), new(1, 1));
        (row.OffsetMin, row.OffsetMax) = (new(Style.Side, -TabTop - TabHeight), new(-Style.Side, -TabTop));
        row.Object.Add(new HorizontalLayout { Spacing = TabGap, Alignment = new(0, 0.5f) });
        page.Object.Add(new ShopScreen(make, stallScroll, row));
    }

    /// <summary>Whether a stall has more of it.</summary>
    public static bool Sells(ResourceType resource) => ShopState.FindStall(SectionOf(resource)) is not null;

    /// <inheritdoc cref="GoTo(PriceCurrency)"/>
    public static void GoTo(ResourceType resource) => GoTo(SectionOf(resource));

    /// <summary>From anywhere to the stall that sells something. What lies over the page closes.</summary>
    public static void GoTo(PriceCurrency section)
    {
        if (!OverlayPopupController.I.HasNoActivePopup()) OverlayPopupController.I.HideCurrentPopup();
        if (UiController.IsPageOpen(NotEnoughResPopup.PageName)) UiController.Close(NotEnoughResPopup.PageName);
        if (UiController.IsPageShown(PageName))
        {
            FocusSection(section);
            return;
        }
        wanted = section;
        UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(PageName));
    }

    /// <summary>Glides to a stall, if the market is open.</summary>
    public static void FocusSection(PriceCurrency section) => UiController.GetPanel<ShopScreen>(PageName)?.ScrollToSection(section, isGliding: true);

    /// <summary>The currency itself, as the shop's settings call it.</summary>
    internal static PriceCurrency SectionOf(ResourceType resource) => resource switch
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
        (current, guided) = (-1, null);
        Arrange();
        if (wanted is { } section) ScrollToSection(section, isGliding: false);
        wanted = null;
    }

    protected override void OnCreated() => Listen(() => ShopState.SeenSectionsChanged += UpdateLabels, () => ShopState.SeenSectionsChanged -= UpdateLabels);

    private List<(ShopSectionGridUI Grid, SectionButton Tab)> Visible => sections.FindAll(static section => section.Grid.Object.ActiveSelf);

    private static void Leave() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);

    private (ShopSectionGridUI, SectionButton) AddSection(Stall stall)
    {
        var grid = ShopSectionGridUI.Build(make, stallScroll.Content, stall);
        var tab = SectionButton.Build(make, row, stall.Section.SectionName);
        tab.Clicked += () => Show(grid, isGliding: true);
        grid.Changed += Arrange;
        return (grid, tab);
    }

    /// <summary>A stall without lots has no name either.</summary>
    private void Arrange()
    {
        foreach (var (grid, tab) in sections) tab.Object.SetActive(grid.Object.ActiveSelf);
        LayoutGroup.RebuildNow(stallScroll.Content);
        OnScroll();
    }

    private void UpdateLabels()
    {
        foreach (var (grid, tab) in sections)
            tab.SetMark(grid.Stall.Section.SectionType == PriceCurrency.Free ? ShopState.HasFreeLot : grid.Stall is TimedStall && !ShopState.IsSectionSeen(grid.Stall.Section.SectionName));
    }

    private void ScrollToSection(PriceCurrency section, bool isGliding)
    {
        if (Visible.Find(shown => section != PriceCurrency.Any && shown.Grid.Stall.Section.SectionType == section).Grid is { } grid) Show(grid, isGliding);
        else if (!isGliding)
        {
            stallScroll.Content.AnchoredPosition = default;
            OnScroll();
        }
    }

    /// <summary>The stall comes into the middle, as far as the lane allows. It stays lit until the player moves on himself.</summary>
    private void Show(ShopSectionGridUI grid, bool isGliding)
    {
        var (place, room) = (grid.Object.Rect, stallScroll.Viewport.Width);
        float middle = place.LocalPosition.X + place.Rect.Center.X;
        float goal = Math.Clamp(room / 2 - middle, Math.Min(0, room - stallScroll.Content.Width), 0);
        if (isGliding) stallScroll.Reveal(place, (room - place.Width) / 2);
        else
        {
            stallScroll.StopMovement();
            stallScroll.Content.AnchoredPosition = new(goal, 0);
        }
        guided = (grid, goal, room, float.MaxValue);
        SelectSection(Visible.FindIndex(section => section.Grid == grid));
    }

    /// <summary>
    /// Lit is the stall under a line that goes from the left edge of the window to the right one while the lane goes from its start to its end: so all have their turn.
    /// </summary>
    private void OnScroll()
    {
        float at = stallScroll.Content.AnchoredPosition.X;
        if (guided is { } way)
        {
            if (way.Room != stallScroll.Viewport.Width)
            {
                Show(way.Stall, isGliding: false);
                return;
            }
            float left = MathF.Abs(way.Goal - at);
            guided = left <= way.Left + 1 ? way with { Left = left } : null;
            if (guided is not null) return;
        }
        float length = stallScroll.Content.Width, room = stallScroll.Viewport.Width;
        float line = length <= room ? 0 : -at / (length - room) * length;
        int under = Visible.FindLastIndex(section => section.Grid.Object.Rect.LocalPosition.X + section.Grid.Object.Rect.Rect.Left - Between <= line);
        SelectSection(Math.Max(0, under));
    }

    private void SelectSection(int index)
    {
        var visible = Visible;
        if (index == current || index >= visible.Count) return;
        current = index;
        foreach (var (grid, tab) in sections) tab.SetHighlighted(grid == visible[index].Grid);
        EventSystem.Current.FirstSelected = visible[index].Grid.First?.Object;
        ShopState.MarkSectionSeen(visible[index].Grid.Stall.Section.SectionName);
        UpdateLabels();
    }
}
