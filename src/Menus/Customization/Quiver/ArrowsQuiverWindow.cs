using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// List of the arrows that aren't in the quiver, with owned arrows first. Plain arrows aren't listed, because they don't need a slot.
/// </summary>
internal sealed class ArrowsQuiverWindow : UIScript
{
    private const int Columns = 3;

    /// <summary>Distance from the top edge of the window to the list, in canvas units.</summary>
    private const float ListTop = 118;

    /// <summary>Space above the first row of cards, in canvas units. It leaves room for the cards to rise on hover.</summary>
    private const float TopPadding = 18;

    private const float ColumnGap = 18, RowGap = 24, BottomPadding = 36;

    /// <summary>Space for card shadows to the left of the cards, in canvas units.</summary>
    private const float ShadowSpace = 40;

    private readonly ScrollView scroll;
    private readonly IReadOnlyList<ArrowQuiverPanel> cards;
    private readonly UITooltipSpot tooltip;

    /// <summary>The cards that are currently in the list, in order.</summary>
    private IReadOnlyList<ArrowQuiverPanel> visibleCards = [];

    private ArrowsQuiverWindow(ScrollView scroll, IReadOnlyList<ArrowQuiverPanel> cards, UITooltipSpot tooltip)
    {
        (this.scroll, this.cards, this.tooltip) = (scroll, cards, tooltip);
        foreach (var card in cards)
        {
            card.Clicked += () => OnClicked(card);
            card.InfoRequested += () => ShowArrowInfo(card);
        }
    }

    /// <summary>Raised when the player clicks the card of an owned arrow to put the arrow into the quiver.</summary>
    public event Action<ArrowheadType>? CardClicked;

    public ArrowDragCallbacks DragCallbacks
    {
        set
        {
            foreach (var card in cards) card.DragCallbacks = value;
        }
    }

    public ArrowQuiverPanel? FirstCard => visibleCards.Count > 0 ? visibleCards[0] : null;

    public static ArrowsQuiverWindow Build(PageMaker make, RectTransform page)
    {
        const float width = Columns * (ArrowCard.Width + ColumnGap) - ColumnGap;
        var side = new SceneObject("Arrows", page).Rect;
        (side.AnchorMin, side.AnchorMax) = (new(1, 0), new(1, 1));
        (side.OffsetMin, side.OffsetMax) = (new(-Style.SideMargin - width - ShadowSpace, 0), new(0, -ListTop));

        var scroll = ScrollView.Create(side);
        (scroll.Content.OffsetMin, scroll.Content.OffsetMax) = (new(ShadowSpace, 0), new(-Style.SideMargin, 0));

        ArrowQuiverPanel[] cards = [.. ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static type => type.ArrowType)
            .Where(static arrow => arrow != ArrowheadType.Empty).Select(arrow => ArrowQuiverPanel.Build(make, scroll, arrow))];
        var tooltip = side.Object.Add(new UITooltipSpot { Content = TooltipContents.Text, Direction = TooltipDirection.Right });
        return side.Object.Add(new ArrowsQuiverWindow(scroll, cards, tooltip));
    }

    /// <summary>Updates the list and lays out the cards of all arrows that aren't in the quiver.</summary>
    /// <param name="isInQuiver">Returns whether an arrow is in the quiver.</param>
    /// <param name="carried">The arrow being dragged, or <see cref="ArrowheadType.None"/>.</param>
    /// <param name="animated">Whether the cards slide to their positions. If false, the list also scrolls back to the top.</param>
    public void Arrange(Func<ArrowheadType, bool> isInQuiver, ArrowheadType carried, bool animated)
    {
        foreach (var card in cards) card.Refresh();
        visibleCards = [.. cards.Where(card => card.Arrow != carried && !isInQuiver(card.Arrow)).OrderBy(static card => card.IsLocked)];
        for (int i = 0; i < visibleCards.Count; i++)
        {
            var (row, column) = Math.DivRem(i, Columns);
            visibleCards[i].MoveTo(new(column * (ArrowCard.Width + ColumnGap), -TopPadding - row * (ArrowCard.Height + RowGap)), animated);
        }
        foreach (var card in cards.Except(visibleCards)) card.Hide(isCarried: card.Arrow == carried && !isInQuiver(carried));
        int rows = (visibleCards.Count + Columns - 1) / Columns;
        scroll.Content.SetHeight(TopPadding + rows * (ArrowCard.Height + RowGap) - RowGap + BottomPadding);
        if (!animated) scroll.VerticalNormalizedPosition = 1;
    }

    public int IndexOf(ArrowheadType arrow) => visibleCards.TakeWhile(card => card.Arrow != arrow).Count();

    /// <summary>Moves the focus to the card at the given index, or to the last card if there are fewer.</summary>
    public void SelectAt(int index)
    {
        if (visibleCards.Count > 0) visibleCards[Math.Min(index, visibleCards.Count - 1)].Select();
    }

    /// <summary>
    /// Lets the player use only the given arrow's card during the tutorial, and stops the list from scrolling. Pass null to lift the
    /// restriction.
    /// </summary>
    public void Restrict(ArrowheadType? arrow)
    {
        scroll.Enabled = arrow is null;
        foreach (var card in cards) card.SetRestriction(arrow is null ? null : card.Arrow == arrow);
    }

    public RectTransform? GetCardRect(ArrowheadType arrow)
    {
        if (cards.FirstOrDefault(card => card.Arrow == arrow) is { } found) return found.Object.Rect;
        GameLogger.LogError("Arrow Panel Not Found", LogChannel.Debug);
        return null;
    }

    private void OnClicked(ArrowQuiverPanel card)
    {
        if (card.IsLocked) ShowArrowInfo(card);
        else CardClicked?.Invoke(card.Arrow);
    }

    /// <summary>Shows a tooltip that says what an arrow does, or how to unlock it.</summary>
    private void ShowArrowInfo(ArrowQuiverPanel card) => UITooltipManager.I.ShowTooltip(tooltip.Id, card.Object.Rect, card.IsLocked
        ? LevelUnlocks.DescribeUnlock(card.Arrow) : Localization.Get($"{card.Arrow}_descr"));
}
