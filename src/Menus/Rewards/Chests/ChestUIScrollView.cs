using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>The rows of all chests that the player has or that are ever sold. One is chosen; unrolled it fills the list.</summary>
internal sealed class ChestUIScrollView : UIScript
{
    /// <summary>Between rows, and what a shadow needs above the first one.</summary>
    private const float Gap = 32, Top = 18;

    /// <summary>A drag that ends so near to an unrolled row goes back to it.</summary>
    private const float SnapDistance = 200, SnapSeconds = 0.1f, FocusDelay = 0.3f;

    private readonly PageMaker make;
    private readonly ScrollView scroll;
    private readonly List<ChestBaseUIPanel> panels = [];
    private ChestBaseUIPanel? selected;
    private Tween? scrolling;
    private float lastPosition;

    private ChestUIScrollView(PageMaker make, ScrollView scroll, ChestTryOn tried) => (this.make, this.scroll, Tried) = (make, scroll, tried);

    public event Action<ChestSettings>? Selected;

    public ChestTryOn Tried { get; }

    /// <summary>The golden one; null if the chosen chest can't be opened.</summary>
    public Button? OpenButton => selected is not null && ChestProfile.GetChestValue(selected.Chest.Type) > 0 ? selected.OpenBigButton : null;

    /// <param name="room">Beside the rows: the chosen one stands out to the left, and all have shadows.</param>
    public static ChestUIScrollView Build(PageMaker make, RectTransform parent, ChestTryOn tried, float room)
    {
        var scroll = ScrollView.Create(parent, "Chests");
        (scroll.Content.OffsetMin, scroll.Content.OffsetMax) = (new(room, 0), new(-Style.Side, 0));
        return scroll.Object.Add(new ChestUIScrollView(make, scroll, tried));
    }

    public ChestBaseUIPanel? GetChestPanel(ChestType chest) => panels.Find(panel => panel.Chest.Type == chest);

    public bool IsSelected(ChestBaseUIPanel panel) => selected == panel;

    /// <summary>Down to the foot of the window.</summary>
    public float GetExpandedHeight() => scroll.Viewport.Height - Top;

    /// <summary>New kinds come first. A kind that the player has no more of goes, unless it is ever sold.</summary>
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

    /// <summary>What was unrolled is rolled up at once, and this row stays where the player sees it.</summary>
    public void SelectPanel(ChestBaseUIPanel panel)
    {
        if (selected == panel) return;
        var former = selected;
        selected = panel;
        if (former is { IsExpanded: true })
        {
            float place = panel.Object.Rect.AnchoredPosition.Y;
            former.CollapseNow();
            MoveTo(scroll.Content.AnchoredPosition.Y + place - panel.Object.Rect.AnchoredPosition.Y);
        }
        former?.SetHighlighted();
        panel.SetHighlighted();
        Tried.Begin(panel.Chest.DefaultSelectedItems);
        Selected?.Invoke(panel.Chest);
    }

    /// <summary>Goes to the row of a chest, or to the first one.</summary>
    /// <param name="unrolls">It fills the list; else it is seen among the others.</param>
    public void FocusChest(ChestType chest, bool unrolls)
    {
        StopAllRoutines();
        var panel = GetChestPanel(chest) ?? panels[0];
        SelectPanel(panel);
        panel.PrepareItems();
        float place = FindPlace(panel), view = scroll.Viewport.Height;
        MoveTo(Math.Clamp(unrolls ? place : place + ChestBaseUIPanel.CollapsedHeight + 2 * Top - view, 0, Math.Max(0, scroll.Content.Height - view)));
        EventSystem.Current.FirstSelected = panel.First.Object;
        StartRoutine(GoOnSoon());

        IEnumerator GoOnSoon()
        {
            yield return Wait.Seconds(FocusDelay);
            if (unrolls && IsSelected(panel)) panel.Expand();
            panels.Find(static panel => panel.Chest.HasMilestoneReward())?.ClaimLeft();
        }
    }

    /// <summary>Takes a row to the top.</summary>
    public void ScrollToPanel(ChestBaseUIPanel panel, float duration)
    {
        scroll.StopMovement();
        scrolling?.Stop();
        float from = scroll.Content.AnchoredPosition.Y;
        scrolling = this.Tween(0, 1, duration, way => MoveTo(float.Lerp(from, FindPlace(panel), way)));
    }

    /// <summary>Puts the rows below each other, while one of them grows or shrinks.</summary>
    public void RebuildLayout()
    {
        float top = Top;
        foreach (var panel in panels)
        {
            var rect = panel.Object.Rect;
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0, 1), new(1, 1), new(0.5f, 1));
            (rect.OffsetMin, rect.OffsetMax) = (new(0, -top - panel.Height), new(0, -top));
            top += panel.Height + Gap;
        }
        // As long as it will be: there must be room to scroll to a row that still grows.
        scroll.Content.SetHeight(Top - Gap + panels.Sum(static panel => panel.FinalHeight + Gap) + (panels[^1].IsExpanded ? 0 : Top));
    }

    protected override void OnCreated() => scroll.Viewport.SizeChanged += Fit;

    protected override void OnFrame()
    {
        float position = scroll.Content.AnchoredPosition.Y;
        bool isAtRest = position == lastPosition && !scroll.IsDragged && scrolling is not { IsRunning: true };
        lastPosition = position;
        if (!isAtRest || selected is not { IsExpanded: true }) return;
        float way = MathF.Abs(position - FindPlace(selected));
        if (way is > 1 and < SnapDistance) ScrollToPanel(selected, SnapSeconds);
    }

    /// <summary>Where the content stands when a row is at the top.</summary>
    private static float FindPlace(ChestBaseUIPanel panel) => -panel.Object.Rect.AnchoredPosition.Y - Top;

    private void MoveTo(float position) => scroll.Content.AnchoredPosition = scroll.Content.AnchoredPosition with { Y = position };

    private void Fit()
    {
        foreach (var panel in panels) panel.Fit();
        if (panels.Count > 0) RebuildLayout();
    }
}
