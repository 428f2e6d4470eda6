using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// List of the chests that the player has or that the shop sells, including those not on sale at the moment. One row is always selected. An
/// expanded row fills the list.
/// </summary>
internal sealed class ChestUIScrollView : UIScript
{
    /// <summary>Distance between two rows, in canvas units.</summary>
    private const float RowGap = 32;

    /// <summary>Space above the first row for its shadow, in canvas units.</summary>
    private const float TopMargin = 18;

    /// <summary>Distance from the expanded row within which the list snaps back to that row after scrolling, in canvas units.</summary>
    private const float SnapDistance = 200;
    private const float SnapSeconds = 0.1f;

    /// <summary>Delay between opening the page and expanding the selected row, in seconds.</summary>
    private const float FocusDelay = 0.3f;

    private readonly PageMaker make;
    private readonly ScrollView scroll;
    private readonly List<ChestBaseUIPanel> panels = [];
    private ChestBaseUIPanel? selected;
    private Tween? scrollTween;
    private float positionLastFrame;

    private ChestUIScrollView(PageMaker make, ScrollView scroll, ChestTryOn tryOn) => (this.make, this.scroll, TryOn) = (make, scroll, tryOn);

    public event Action<ChestSettings>? Selected;

    /// <summary>The items that the player has selected to try on.</summary>
    public ChestTryOn TryOn { get; }

    /// <summary>Open button of the selected row, or null if the player has no chest of that type.</summary>
    public Button? OpenButton => selected is not null && ChestProfile.GetChestValue(selected.Chest.Type) > 0 ? selected.OpenBigButton : null;

    /// <summary>
    /// Creates an empty list that fills its parent. <paramref name="leftMargin"/> leaves space for shadows and for the selected row, which
    /// extends beyond the others.
    /// </summary>
    public static ChestUIScrollView Build(PageMaker make, RectTransform parent, ChestTryOn tryOn, float leftMargin)
    {
        var scroll = ScrollView.Create(parent, "Chests");
        (scroll.Content.OffsetMin, scroll.Content.OffsetMax) = (new(leftMargin, 0), new(-Style.SideMargin, 0));
        return scroll.Object.Add(new ChestUIScrollView(make, scroll, tryOn));
    }

    public ChestBaseUIPanel? GetChestPanel(ChestType chest) => panels.Find(panel => panel.Chest.Type == chest);

    public bool IsSelected(ChestBaseUIPanel panel) => selected == panel;

    /// <summary>Returns the height of an expanded row, which extends to the bottom of the window, in canvas units.</summary>
    public float GetExpandedHeight() => scroll.Viewport.Height - TopMargin;

    /// <summary>
    /// Adds rows for new chest types at the top of the list. Removes the rows of chests that the player no longer has, unless the shop
    /// sells them.
    /// </summary>
    public void UpdateChestList()
    {
        var chests = ChestProfile.GetAllAvailableChestSettings();
        foreach (var gone in panels.Where(panel => !chests.Contains(panel.Chest)).ToArray())
        {
            panels.Remove(gone);
            gone.Object.Destroy();
        }

        bool isFirst = panels.Count == 0;
        foreach (var chest in chests.Where(chest => GetChestPanel(chest.Type) is null))
            panels.Insert(isFirst ? panels.Count : 0, Templates.Build(() => ChestBaseUIPanel.Build(make, scroll.Content, this, chest)));
        bool isGone = selected is null || !panels.Contains(selected);
        if (isGone)
        {
            selected = null;
            SelectPanel(panels[0]);
        }
        RebuildLayout();
        if (isGone) MoveTo(0);
    }

    /// <summary>
    /// Selects a row and immediately collapses the previously selected one. The newly selected row keeps its position on the screen.
    /// </summary>
    public void SelectPanel(ChestBaseUIPanel panel)
    {
        if (selected == panel) return;
        var former = selected;
        selected = panel;

        if (former is { IsExpanded: true })
        {
            float previousY = panel.Object.Rect.AnchoredPosition.Y;
            former.CollapseNow();
            MoveTo(scroll.Content.AnchoredPosition.Y + previousY - panel.Object.Rect.AnchoredPosition.Y);
        }

        former?.SetHighlighted();
        panel.SetHighlighted();
        TryOn.SetItems(panel.Chest.DefaultSelectedItems);
        Selected?.Invoke(panel.Chest);
    }

    /// <summary>Selects the row of a chest and scrolls to it. Selects the first row if the chest isn't in the list.</summary>
    /// <param name="chest">The chest type.</param>
    /// <param name="expand">Whether to expand the row, so that it fills the list. Otherwise, the other rows stay visible.</param>
    public void FocusChest(ChestType chest, bool expand)
    {
        StopAllRoutines();
        var panel = GetChestPanel(chest) ?? panels[0];
        SelectPanel(panel);
        if (!expand) panel.CollapseNow();                   // the player may have expanded the row on an earlier visit
        panel.PrepareItems();

        float top = GetScrollPosition(panel);
        float view = scroll.Viewport.Height;
        float target = expand ? top : top + ChestBaseUIPanel.CollapsedHeight + 2 * TopMargin - view;
        MoveTo(Math.Clamp(target, 0, Math.Max(0, scroll.Content.Height - view)));

        EventSystem.Current.FirstSelected = panel.FirstButton.Object;
        StartRoutine(ExpandAfterDelay());

        IEnumerator ExpandAfterDelay()
        {
            yield return Wait.Seconds(FocusDelay);
            if (expand && IsSelected(panel)) panel.Expand();
            panels.Find(static panel => panel.Chest.HasMilestoneReward())?.ClaimPendingRewards();
        }
    }

    /// <summary>Starts scrolling a row to the top of the list.</summary>
    /// <param name="panel">The row to scroll to.</param>
    /// <param name="duration">Duration of the scroll animation, in seconds.</param>
    public void ScrollToPanel(ChestBaseUIPanel panel, float duration)
    {
        scroll.StopMovement();
        scrollTween?.Stop();
        float from = scroll.Content.AnchoredPosition.Y;
        scrollTween = this.Tween(0, 1, duration, progress => MoveTo(float.Lerp(from, GetScrollPosition(panel), progress)));
    }

    /// <summary>Lays out the rows from top to bottom. Call this whenever the height of a row has changed.</summary>
    public void RebuildLayout()
    {
        float top = TopMargin;
        foreach (var panel in panels)
        {
            var rect = panel.Object.Rect;
            rect.AnchorMin = new(0, 1);
            rect.AnchorMax = new(1, 1);
            rect.Pivot = new(0.5f, 1);
            (rect.OffsetMin, rect.OffsetMax) = (new(0, -top - panel.Height), new(0, -top));
            top += panel.Height + RowGap;
        }

        // Uses the final heights, because the list must already be able to scroll to a row that is still expanding.
        float bottomMargin = panels[^1].IsExpanded ? 0 : TopMargin;
        scroll.Content.SetHeight(TopMargin - RowGap + panels.Sum(static panel => panel.FinalHeight + RowGap) + bottomMargin);
    }

    protected override void OnCreated() => scroll.Viewport.SizeChanged += FitToWindow;

    protected override void OnFrame()
    {
        float position = scroll.Content.AnchoredPosition.Y;
        bool isAtRest = position == positionLastFrame && !scroll.IsDragged && scrollTween is not { IsRunning: true };
        positionLastFrame = position;
        if (!isAtRest || selected is not { IsExpanded: true }) return;

        float distance = MathF.Abs(position - GetScrollPosition(selected));
        if (distance is > 1 and < SnapDistance) ScrollToPanel(selected, SnapSeconds);
    }

    /// <summary>Returns the scroll position at which a row is at the top of the list.</summary>
    private static float GetScrollPosition(ChestBaseUIPanel panel) => -panel.Object.Rect.AnchoredPosition.Y - TopMargin;

    private void MoveTo(float position) => scroll.Content.AnchoredPosition = scroll.Content.AnchoredPosition with { Y = position };

    private void FitToWindow()
    {
        foreach (var panel in panels) panel.FitToWindow();
        if (panels.Count > 0) RebuildLayout();
    }
}
