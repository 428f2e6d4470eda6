using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// The workshop's list of arrow types, starting with those that the player owns. Clicking the selected arrow shows its description.
/// </summary>
internal sealed class ArrowsUpgradeWindow : UIScript
{
    public const float Left = 190, Width = 288;

    private const float Top = 130, Gap = 16, Edge = 12;

    private readonly IReadOnlyList<ArrowIconPanel> icons;
    private readonly UITooltipSpot infoTooltip;

    private ArrowsUpgradeWindow(IReadOnlyList<ArrowIconPanel> icons, UITooltipSpot infoTooltip)
    {
        (this.icons, this.infoTooltip) = (icons, infoTooltip);
        foreach (var icon in icons) icon.Clicked += () => OnIconClick(icon);
    }

    /// <summary>Raised when the selected arrow type changes.</summary>
    public event Action<ArrowheadType>? Selected;

    /// <summary>
    /// The selected arrow type. <see cref="ArrowheadType.None"/> until the list is first shown, when the player's first special arrow is
    /// selected.
    /// </summary>
    public ArrowheadType SelectedArrow { get; private set; } = ArrowheadType.None;

    /// <summary>Creates the list of arrow upgrades, to the right of the item tabs and down to the bottom of the page.</summary>
    public static ArrowsUpgradeWindow Build(PageMaker make, RectTransform page)
    {
        var shelf = make.Paper.Paint(
            page, "Arrows", static (p, s) => p.Fill(p.World.Tone(7.4f).WithAlpha(215), Shape.Box(0, 0, s.X, s.Y + 30, 26)), "shelf");
        (shelf.Rect.AnchorMin, shelf.Rect.AnchorMax) = (default, new(0, 1));
        (shelf.Rect.OffsetMin, shelf.Rect.OffsetMax) = (new(Left, 0), new(Left + Width, -Top));

        var scroll = ScrollView.Create(shelf.Rect, "List");
        scroll.Content.Object.Add(new GridLayout
        {
            Columns = 2, CellSize = new(ArrowIconPanel.Width, ArrowIconPanel.Height), Spacing = new(Gap, Edge), Padding = new(Edge, Edge + 12, Edge, Edge),
        });
        scroll.Content.Object.Add(new SizeFitter { FitsHeight = true });

        ArrowIconPanel[] icons = [.. ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(arrow => ArrowIconPanel.Build(make, scroll.Content, arrow))];
        var infoTooltip = shelf.Object.Add(new UITooltipSpot { Content = TooltipContents.Text, Direction = TooltipDirection.Left });
        return shelf.Object.Add(new ArrowsUpgradeWindow(icons, infoTooltip));
    }

    public void SelectArrow(ArrowheadType arrow)
    {
        if (arrow == SelectedArrow) return;
        SelectedArrow = arrow;
        foreach (var icon in icons) icon.Refresh(icon.ArrowType == arrow);
        Selected.Raise(arrow);
    }

    /// <summary>Updates all arrow levels, and sorts the arrows that the player owns to the top of the list.</summary>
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
        if (SelectedArrow == ArrowheadType.None) SelectArrow(FindFirstArrow());
        Refresh();
    }

    /// <summary>Returns the first special arrow that the player owns, or the plain arrow if there is none.</summary>
    private ArrowheadType FindFirstArrow() => icons.Select(static icon => icon.ArrowType).FirstOrDefault(
        static arrow => arrow != ArrowheadType.Empty && ProfileManager.GetArrowLevel(arrow) > 0, ArrowheadType.Empty);

    private void OnIconClick(ArrowIconPanel icon)
    {
        if (icon.ArrowType == SelectedArrow) ShowArrowInfo(icon);
        else SelectArrow(icon.ArrowType);
    }

    private void ShowArrowInfo(ArrowIconPanel icon)
    {
        bool isOwned = ProfileManager.GetArrowLevel(icon.ArrowType) > 0;
        string text = isOwned ? Localization.Get($"{icon.ArrowType}_descr") : LevelUnlocks.DescribeUnlock(icon.ArrowType);
        UITooltipManager.I.ShowTooltip(infoTooltip.Id, icon.TooltipRoot, text);
    }
}
