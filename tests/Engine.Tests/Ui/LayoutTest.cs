using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class LayoutTest
{
    private UiStage ui = null!;

    [SetUp]
    public void SetUp() => ui = new UiStage();

    [TearDown]
    public void TearDown() => ui.Dispose();

    /// <summary>Returns the area of a UI element relative to its parent's top left corner, with y pointing down.</summary>
    private static Area GetAreaInParent(Transform child)
    {
        var rect = (RectTransform)child;
        var position = rect.LocalPosition;
        var parent = ((RectTransform)rect.Parent!).Rect;
        return new(position.X + rect.Rect.Left - parent.Left, parent.Top - position.Y - rect.Rect.Top, rect.Width, rect.Height);
    }

    [Test]
    public void ARowAdaptsToItsChildren()
    {
        var row = ui.AddBox("row", 960, 540, 1000, 100);
        var layout = row.Object.Add(new HorizontalLayout { Padding = new(10, 20, 30, 40), Spacing = 5, Alignment = new(0, 0.5f) });
        var items = Enumerable.Range(1, 3).Select(i => ui.AddBox($"{i}", 0, 0, 100 * i, 20, row)).ToArray();
        ui.Time.Frame();
        Assert.That(items.Select(GetAreaInParent), Is.EqualTo(new Area[] { new(10, 30, 100, 20), new(115, 30, 200, 20), new(320, 30, 300, 20) }));

        items[0].Object.SetActive(false);
        items[1].SetWidth(50);
        ui.Time.Frame();
        Assert.That((GetAreaInParent(items[1]).Left, GetAreaInParent(items[2]).Left), Is.EqualTo((10f, 65f)));

        layout.Alignment = new(1, 0.5f);
        items[1].Object.Add(new LayoutElement { IsIgnored = true });
        LayoutGroup.RebuildNow(row);
        Assert.That((GetAreaInParent(items[1]).Left, GetAreaInParent(items[2]).Right), Is.EqualTo((10f, 970f)));
    }

    [Test]
    public void AnElementMovedByCodeStaysUntilTheLayoutChanges()
    {
        var column = ui.AddBox("column", 960, 540, 100, 1000);
        column.Object.Add<VerticalLayout>();
        var (first, second) = (ui.AddBox("first", 0, 0, 100, 50, column), ui.AddBox("second", 0, 0, 100, 50, column));
        ui.Time.Frame();
        second.AnchoredPosition += new Vector2(7, 0);
        ui.Time.Frames(3);
        Assert.That(GetAreaInParent(second).Left, Is.EqualTo(7));
        first.SetHeight(60);
        ui.Time.Frame();
        Assert.That(GetAreaInParent(second), Is.EqualTo(new Area(0, 60, 100, 50)));
    }

    [Test]
    public void AFrameGrowsWithItsText()
    {
        var frame = ui.AddBox("frame", 960, 540, 400, 10);
        frame.Object.Add(new VerticalLayout { Stretches = true, Padding = Padding.All(20) });
        frame.Object.Add(new SizeFitter { FitsHeight = true });
        var label = new SceneObject("label", frame).Add(new Label { Text = "One line" });
        ui.AddBox("foot", 0, 0, 10, 100, frame);
        ui.Time.Frame();
        float oneLine = frame.Height;
        Assert.That(label.Rect.Width, Is.EqualTo(360));
        Assert.That(oneLine, Is.EqualTo(140 + label.PreferredHeight).Within(0.01));

        label.Text = "So many words that they need more than one line, and then some more";
        ui.Time.Frame();
        Assert.That(label.Layout.Lines, Has.Count.GreaterThan(1));
        Assert.That(frame.Height, Is.EqualTo(140 + label.PreferredHeight).Within(0.01).And.GreaterThan(oneLine + 20));

        frame.Object.Get<SizeFitter>()!.Enabled = false;
        frame.SetHeight(500);
        label.Text = "Short";
        ui.Time.Frame();
        Assert.That(frame.Height, Is.EqualTo(500));
    }

    [Test]
    public void FlexibleChildrenShareTheRemainingSpace()
    {
        var row = ui.AddBox("row", 960, 540, 1000, 100);
        row.Object.Add(new HorizontalLayout { Stretches = true });
        ui.AddBox("fixed", 0, 0, 400, 20, row);
        foreach (int share in new[] { 1, 3 })
            ui.AddBox($"{share}", 0, 0, 0, 20, row).Object.Add(new LayoutElement { FlexWeight = share, PreferredWidth = 100 });
        ui.Time.Frame();
        Assert.That(row.Children.Select(c => GetAreaInParent(c).Width), Is.EqualTo(new[] { 400f, 200, 400 }));
        Assert.That(row.Children.Select(c => GetAreaInParent(c).Height), Is.All.EqualTo(100));

        row.Children[2].Object.Get<LayoutElement>()!.CanShrink = true;
        row.SetWidth(550);
        ui.Time.Frame();
        Assert.That(row.Children.Select(c => GetAreaInParent(c).Width), Is.EqualTo(new[] { 400f, 100, 50 }), "only the last child can shrink");
    }

    [TestCase(0, 0, 3, 2, TestName = "As many columns as fit")]
    [TestCase(2, 0, 2, 3, TestName = "Two columns")]
    [TestCase(0, 2, 3, 2, TestName = "Two rows")]
    public void AGridFillsItsCells(int columns, int rows, int expectedColumns, int expectedRows)
    {
        var grid = ui.AddBox("grid", 960, 540, 350, 500);
        grid.Object.Add(new GridLayout { CellSize = new(100, 50), Spacing = new(10, 20), Columns = columns, Rows = rows });
        grid.Object.Add(new SizeFitter { FitsHeight = true });
        for (int i = 0; i < 5; i++) ui.AddBox($"{i}", 0, 0, 1, 1, grid);
        ui.Time.Frame();
        var cells = grid.Children.Select(GetAreaInParent).ToArray();
        Assert.That(cells.Select(c => c.Left).Distinct().Count(), Is.EqualTo(expectedColumns));
        Assert.That(grid.Height, Is.EqualTo(expectedRows * 70 - 20));
        Assert.That(cells[1], Is.EqualTo(rows > 0 ? new Area(0, 70, 100, 50) : new Area(110, 0, 100, 50)));
    }
}
