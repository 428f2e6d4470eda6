using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>All kinds of arrows, those of the player first. One is chosen.</summary>
internal sealed class ArrowsUpgradeWindow : UIScript
{
    public const float Left = 190, Width = 288;

    private const float Top = 130, Gap = 16, Edge = 12;

    private readonly IReadOnlyList<ArrowIconPanel> icons;
    private readonly UITooltipSpot about;

    private ArrowsUpgradeWindow(IReadOnlyList<ArrowIconPanel> icons, UITooltipSpot about)
    {
        (this.icons, this.about) = (icons, about);
        foreach (var icon in icons) icon.Clicked += () => OnIconClick(icon);
    }

    public event Action<ArrowheadType>? Selected;

    /// <summary>At first one that the player has got by now.</summary>
    public ArrowheadType SelectedArrow { get; private set; } = ArrowheadType.None;

    /// <summary>From the tabs to the foot of the page.</summary>
    public static ArrowsUpgradeWindow Build(PageMaker make, RectTransform page)
    {
        var shelf = make.Paper.Paint(page, "Arrows", static (p, s) => p.Fill(p.World.Tone(7.4f).WithAlpha(215), Shape.Box(0, 0, s.X, s.Y + 30, 26)), "shelf");
        (shelf.Rect.AnchorMin, shelf.Rect.AnchorMax) = (default, new(0, 1));
        (shelf.Rect.OffsetMin, shelf.Rect.OffsetMax) = (new(Left, 0), new(Left + Width, -Top));
        var scroll = ScrollView.Create(shelf.Rect, "List");
        scroll.Content.Object.Add(new GridLayout
        {
            Columns = 2, CellSize = new(ArrowIconPanel.Width, ArrowIconPanel.Height), Spacing = new(Gap, Edge), Padding = new(Edge, Edge + 12, Edge, Edge),
        });
        scroll.Content.Object.Add(new SizeFitter { FitsHeight = true });
        ArrowIconPanel[] icons = [.. ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(arrow => ArrowIconPanel.Build(make, scroll.Content, arrow))];
        var about = shelf.Object.Add(new UITooltipSpot { Content = TooltipContents.Text, Direction = TooltipDirection.Left });
        return shelf.Object.Add(new ArrowsUpgradeWindow(icons, about));
    }

    public void SelectArrow(ArrowheadType arrow)
    {
        if (arrow == SelectedArrow) return;
        SelectedArrow = arrow;
        foreach (var icon in icons) icon.Refresh(icon.ArrowType == arrow);
        Selected.Raise(arrow);
    }

    /// <summary>Levels have changed, or there is an arrow more.</summary>
    public void Refresh()
    {
        foreach (var icon in icons.OrderBy(static icon => ProfileManager.GetArrowLevel(icon.ArrowType) == 0))
        {
            icon.Transform.BringToFront();
            icon.Refresh(icon.ArrowType == SelectedArrow);
        }
    }

    public void SetVisible(bool visible) => Object.SetActive(visible);

    protected override void OnEnabled()
    {
        if (SelectedArrow == ArrowheadType.None)
            SelectArrow(icons.Select(static icon => icon.ArrowType).FirstOrDefault(static arrow => arrow != ArrowheadType.Empty && ProfileManager.GetArrowLevel(arrow) > 0, ArrowheadType.Empty));
        Refresh();
    }

    private void OnIconClick(ArrowIconPanel icon)
    {
        if (icon.ArrowType == SelectedArrow) ShowArrowInfo(icon);
        else SelectArrow(icon.ArrowType);
    }

    private void ShowArrowInfo(ArrowIconPanel icon) => UITooltipManager.I.ShowTooltip(
        about.Id, icon.TooltipRoot, ProfileManager.GetArrowLevel(icon.ArrowType) > 0 ? Localization.Get($"{icon.ArrowType}_descr") : LevelUnlocks.DescribeWayTo(icon.ArrowType));
}
