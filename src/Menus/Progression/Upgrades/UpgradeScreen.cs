using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// The workshop page, where the player upgrades items. Shows all items on the left, the selected one in the centre, and its next level on
/// the right.
/// </summary>
public sealed class UpgradeScreen : UiScreen
{
    public const string PageName = "UpgradeScreen";

    private const float QuiverIconSize = 60, Gap = 16;

    /// <summary>Items that can be upgraded on this page, in tab order.</summary>
    private static readonly UpgradeItemType[] items =
        [UpgradeItemType.Bow, UpgradeItemType.Arrows, UpgradeItemType.Shield, UpgradeItemType.Flag, UpgradeItemType.Heart];

    private readonly Parts parts;
    private UpgradeItemType selected = UpgradeItemType.Bow;

    private UpgradeScreen(Parts parts)
    {
        this.parts = parts;
        foreach (var (item, tab) in items.Zip(parts.Tabs))
        {
            tab.Clicked += () =>
            {
                if (item == selected) return;
                selected = item;
                ShowItem(item, slides: true);
            };
        }

        parts.Arrows.Selected += arrow =>
        {
            parts.Models.ShowArrow(arrow);
            ShowItem(UpgradeItemType.Arrows, slides: true);
        };

        parts.Window.Upgraded += () =>
        {
            parts.Models.PlayUpgradeEffect();
            parts.Arrows.Refresh();
            SetFirstSelected();
        };

        parts.Quiver.Clicked += static () => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(QuiverScreen.PageName));
    }

    public override string ScreenName => PageName;

    /// <summary>The button that buys the next level. The tutorial points to it.</summary>
    public Button GetUpgradeButton => parts.Window.UpgradeButton;

    public static void Build(UiController pages)
    {
        var make = new PageMaker(PaperWorld.Swamp);
        var page = PageMaker.Screen(pages, PageName);
        var models = UpgradeModels.Build(make, page, FindFreeSpace);

        PictureTab[] tabs = [.. items.Select(AddTab)];
        for (int i = 0; i < items.Length; i++) UIBadge.Build(make, tabs[i].Object.Rect, BadgesManager.GetBadgeType(new Upgrade(items[i])));
        var quiver = make.Paper.QuietButton(page, icon: Icon.Quiver, size: QuiverIconSize);
        quiver.Object.Add<ClickSound>();
        quiver.Rect.Place(Style.SideMargin, UpgradeWindow.Top + items.Length * PictureTab.Step + Gap, PictureTab.Size, PictureTab.Size);

        var arrows = ArrowsUpgradeWindow.Build(make, page);
        arrows.SetVisible(false);
        var window = UpgradeWindow.Build(make, page);
        make.TopBar(page, "lbl_upgrades", CloseScreen);
        page.Object.Add(new UpgradeScreen(new(models, tabs, quiver, arrows, window)));

        (float Left, float Right) FindFreeSpace(UpgradeItemType item)
        {
            float left = item == UpgradeItemType.Arrows
                ? ArrowsUpgradeWindow.Left + ArrowsUpgradeWindow.Width
                : Style.SideMargin + PictureTab.Size + PictureTab.ChosenOffset;
            return (left, page.Width - Style.SideMargin - UpgradeWindow.Width);
        }

        PictureTab AddTab(UpgradeItemType item, int index) =>
            PictureTab.Build(make, page, $"{item}", $"Upgrades/{item}", Style.SideMargin, UpgradeWindow.Top + index * PictureTab.Step);
    }

    public override void OnOpen()
    {
        if (!TopMainUI.Exists || !TopMainUI.I.IsRunning) UiController.ActivatePage(TopMainUI.PageName);
        UIBackground.I.SetBackground(BackgroundKind.Garage);
        base.OnOpen();
        ShowItem(selected, slides: false);
    }

    /// <summary>Opens the arrows tab and selects an arrow type.</summary>
    public void ShowArrow(ArrowheadType arrow)
    {
        selected = UpgradeItemType.Arrows;
        parts.Arrows.SelectArrow(arrow);
        ShowItem(selected, slides: true);
    }

    private static void CloseScreen() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);

    private void ShowItem(UpgradeItemType item, bool slides)
    {
        for (int i = 0; i < items.Length; i++) parts.Tabs[i].SetChosen(items[i] == item);
        parts.Arrows.SetVisible(item == UpgradeItemType.Arrows);
        if (slides) parts.Models.SwitchModel(item);
        else parts.Models.ShowModel(item);
        parts.Window.Init(item, parts.Arrows.SelectedArrow);
        SetFirstSelected();
    }

    /// <summary>
    /// Gives the initial keyboard and gamepad focus to the upgrade button, or to the current tab if there is nothing to buy.
    /// </summary>
    private void SetFirstSelected() =>
        EventSystem.Current.FirstSelected =
            parts.Window.FocusButton?.Object ?? parts.Tabs[Array.IndexOf(items, selected)].Object;

    private sealed record Parts(UpgradeModels Models, IReadOnlyList<PictureTab> Tabs, Button Quiver, ArrowsUpgradeWindow Arrows, UpgradeWindow Window);
}
