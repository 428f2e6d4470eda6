using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>List of the quests that progressed in the most recent battle, three per page. Shown with the battle result.</summary>
public sealed class BpProgressVersusScreen : UIScript
{
    private const int PageSize = 3;
    private const float Top = 588, Gap = 12, PagesWidth = Style.MinTouchSize + 16, NumberSize = 26, NumberHeight = 48, NumberRound = 14;

    private readonly Parts parts;
    private readonly Func<BpQuestInfoProgress> createRow;
    private readonly List<BpQuestInfoProgress> rows = [];
    private int pageIndex;

    private BpProgressVersusScreen(Parts parts, Func<BpQuestInfoProgress> createRow)
    {
        (this.parts, this.createRow) = (parts, createRow);
        parts.Previous.Clicked += () => ShowPage(pageIndex - 1);
        parts.Next.Clicked += () => ShowPage(pageIndex + 1);
    }

    /// <summary>Snapshot of the player's quests and season experience, taken just before the most recent battle.</summary>
    public static QuestProgressSnapshot Snapshot { get; } = new();

    /// <summary>Whether any quest progressed in the most recent battle.</summary>
    public bool HasProgress => rows.Count > 0;

    /// <summary>Whether any quest was completed in the most recent battle.</summary>
    public bool HasCompletedQuest => rows.Exists(static row => row.IsDone);

    private int PageCount => (rows.Count + PageSize - 1) / PageSize;

    /// <summary>Creates the list at the full width of its parent.</summary>
    public static BpProgressVersusScreen Build(PageMaker make, RectTransform parent)
    {
        const float height = PageSize * (BpQuestInfoProgress.Height + Gap) - Gap;
        var root = new SceneObject("Quests", parent).Rect;
        (root.AnchorMin, root.AnchorMax) = (new(0, 1), Vector2.One);
        (root.OffsetMin, root.OffsetMax) = (new(0, -Top - height), new(0, -Top));

        var list = new SceneObject("List", root).Rect.Stretch();
        var pages = new SceneObject("Pages", root).Rect;
        (pages.AnchorMin, pages.AnchorMax) = (new(1, 0), Vector2.One);
        (pages.OffsetMin, pages.OffsetMax) = (new(-Style.MinTouchSize, 0), default);

        Button previous = AddButton(Icon.Back, 1), next = AddButton(Icon.Next, 0);
        var plate = make.Paper.Paint(
            pages, "Number", static (p, size) => p.Fill(p.World.Tone(6.6f), Box(0, 0, size.X, size.Y, NumberRound)), "page number");
        plate.Rect.SizeDelta = new(Style.MinTouchSize, NumberHeight);
        var number = make.Paper.Text(plate.Rect, "", NumberSize, make.World.Tone(0), align: SKTextAlign.Center);
        number.Wraps = false;
        number.Rect.Stretch();

        return root.Object.Add(new BpProgressVersusScreen(new(list, pages, previous, next, number), () => BpQuestInfoProgress.Build(make, list)));

        Button AddButton(Icon icon, int edge)
        {
            var button = make.Paper.QuietButton(pages, icon: icon);
            button.Object.Add<ClickSound>();
            button.Rect.Pivot = new(0.5f, edge);
            button.Rect.Anchor(0.5f, edge).AnchoredPosition = default;
            button.Rect.SizeDelta = new(Style.MinTouchSize);
            return button;
        }
    }

    /// <summary>
    /// Fills the list with the quests that progressed, showing their state before the battle. The list stays hidden until
    /// <see cref="ShowProgress"/> is called.
    /// </summary>
    public void Begin()
    {
        foreach (var former in rows) former.Object.Destroy();
        rows.Clear();

        Snapshot.QuestComparison();
        foreach (var changed in Snapshot.Comparisons)
        {
            var row = Templates.Build(createRow);
            row.Init(changed);
            rows.Add(row);
        }

        parts.Pages.Object.SetActive(PageCount > 1);
        parts.List.OffsetMax = new(PageCount > 1 ? -PagesWidth : 0, 0);
        ShowPage(0);
        Object.SetActive(false);
    }

    /// <summary>Shows the list at a given point in the progress animation.</summary>
    /// <param name="progress">Animation progress, from 0 (before the battle) to 1 (after the battle).</param>
    public void ShowProgress(float progress)
    {
        PaperMotion.Fade(Object, show: true);
        foreach (var row in rows) row.ShowProgress(progress);
    }

    /// <summary>Sets how far the golden background of completed quests has faded in.</summary>
    /// <param name="progress">Fade progress, from 0 (invisible) to 1 (fully visible).</param>
    public void ShowDone(float progress)
    {
        foreach (var row in rows) row.ShowDone(progress);
    }

    private void ShowPage(int index)
    {
        pageIndex = index;
        for (int i = 0; i < rows.Count; i++)
        {
            rows[i].Object.SetActive(i / PageSize == pageIndex);
            var row = rows[i].Object.Rect;
            float top = i % PageSize * (BpQuestInfoProgress.Height + Gap);
            (row.AnchorMin, row.AnchorMax) = (new(0, 1), Vector2.One);
            (row.OffsetMin, row.OffsetMax) = (new(0, -top - BpQuestInfoProgress.Height), new(0, -top));
        }

        parts.Previous.Object.SetActive(pageIndex > 0);
        parts.Next.Object.SetActive(pageIndex < PageCount - 1);
        parts.Number.Text = $"{pageIndex + 1} / {PageCount}";
    }

    private sealed record Parts(RectTransform List, RectTransform Pages, Button Previous, Button Next, Label Number);
}
