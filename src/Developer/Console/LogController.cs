/*
 * Keeps the console's messages as rows under a scroll view whose content grows upwards from the
 * bottom edge. AddLine takes a row from the pool, fills it and queues it. The queue runs from
 * oldest to newest, so the row at its head is recycled once the limit is reached. Clear hands the
 * queued rows back to the pool.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Async;
using SkiaSharp;

namespace Kelthorn.Developer;

/// <summary>Scrollable output of the developer console, with the newest line at the bottom.</summary>
public sealed class LogController : UIScript
{
    private const int MaxLines = 1000;
    private const float TextSize = 22, Margin = 5;

    private readonly PaperControls make;
    private readonly ScrollView scrollView;
    private readonly ObjectPool<LogLine> pool;
    private readonly Queue<LogLine> lines = [];

    private LogController(PaperControls make, ScrollView scrollView, RectTransform border)
    {
        (this.make, this.scrollView, pool) = (make, scrollView, new(CreateLine));
        // The content is anchored at the bottom, so Y is 0 at the newest line and negative when
        // scrolled up to older ones. The border needs a Y below -1, so at -0.5 it stays hidden.
        scrollView.ValueChanged += _ => border.Object.SetActive(scrollView.Content.AnchoredPosition.Y < -1);
    }

    /// <summary>Creates an empty output view.</summary>
    /// <param name="make">Factory for UI controls.</param>
    /// <param name="parent">Parent element. The view fills it completely.</param>
    /// <param name="border">Line below the output, only shown while newer messages are scrolled out of view.</param>
    public static LogController Build(PaperControls make, RectTransform parent, RectTransform border)
    {
        var scrollView = ScrollView.Create(parent, "Log");
        var content = scrollView.Content;
        content.AnchorMin = default;
        content.AnchorMax = new(1, 0);
        content.Pivot = new(0.5f, 0);
        content.SizeDelta = default;
        content.Object.Add(new VerticalLayout { Stretches = true });
        content.Object.Add(new SizeFitter { FitsHeight = true });
        return scrollView.Object.Add(new LogController(make, scrollView, border));
    }

    public void AddLine(string text, SKColor color)
    {
        // Releasing before Get lets message 1001 reuse the oldest row, so the pool needs no more
        // than 1000.
        if (lines.Count == MaxLines) pool.Release(lines.Dequeue());
        var line = pool.Get();
        line.Show(text, color);
        lines.Enqueue(line);
    }

    public void Clear()
    {
        while (lines.TryDequeue(out var line)) pool.Release(line);
        // Returns to the newest end, where Y is 0.
        scrollView.Content.AnchoredPosition = default;
    }

    private LogLine CreateLine()
    {
        var row = new SceneObject("Line", scrollView.Content).Rect;
        row.Object.Add(new HorizontalLayout { Padding = new(Margin, 0, Margin), Stretches = true });
        var label = make.Text(row, "", TextSize, heavy: false);
        label.MinFontSize = 0;
        label.Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });
        return row.Object.Add(new LogLine(label));
    }
}
