using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A row of tabs for choosing a value or a section of a page. The selected tab is highlighted by a card that slides to it.
/// </summary>
public sealed class TabSwitch : UIScript
{
    private const float MoveSeconds = 0.1f, Edge = 6, TextSize = 28;

    private readonly PageMaker make;
    private readonly RectTransform inside, highlight;
    private readonly List<Label> labels = [];
    private Tween? moving;

    private TabSwitch(PageMaker make, RectTransform inside, RectTransform highlight) => (this.make, this.inside, this.highlight) = (make, inside, highlight);

    public int Current { get; private set; }

    private int Count => labels.Count;

    /// <summary>
    /// Creates an empty tab switch, 300 by 72 canvas units in size. Call <see cref="SetupDynamicButton"/> to add the tabs.
    /// </summary>
    public static TabSwitch Build(PageMaker make, RectTransform parent)
    {
        var slot = make.Paper.Paint(
            parent, "Tabs", static (p, s) => p.Hole(p.World.Tone(7.8f), 4, Shape.Box(0, 0, s.X, s.Y, Style.Round)), "tabs", overhang: 4);
        slot.Rect.SizeDelta = new(300, Style.Touch);
        var inside = new SceneObject("Inside", slot.Rect).Rect.Stretch(Edge, Edge + 4, Edge, Edge);
        return slot.Object.Add(new TabSwitch(make, inside, make.Paper.Card(inside, round: 16, show: 4)));
    }

    /// <summary>Adds tabs of equal width.</summary>
    /// <param name="count">Number of tabs.</param>
    /// <param name="clickAction">Called with the index of a clicked tab. Must call <see cref="SelectTab"/> to select this tab.</param>
    public void SetupDynamicButton(int count, Action<int> clickAction)
    {
        for (int i = 0; i < count; i++)
        {
            int place = i;
            var tab = new SceneObject($"{place}", inside);
            tab.Add<HitArea>();
            tab.Add<ClickSound>();

            var label = make.Paper.Text(tab.Rect, "", TextSize, align: SKTextAlign.Center);
            label.Wraps = false;
            label.Rect.Stretch(left: 8, right: 8);
            labels.Add(label);
            tab.Add<Button>().Clicked += () => clickAction(place);
        }

        for (int i = 0; i < Count; i++) Place((RectTransform)labels[i].Transform.Parent!, i);
        SetTabImmediately(Current);
    }

    public void SetTabText(int index, string text)
    {
        if (index >= 0 && index < Count) labels[index].Text = text;
    }

    /// <summary>Selects a tab. If the tab is already selected, the next one is selected instead, or the first one after the last.</summary>
    /// <param name="index">Index of the tab.</param>
    /// <param name="force">Whether a tab that is already selected stays selected.</param>
    /// <returns>Index of the tab that is now selected.</returns>
    public int SelectTab(int index, bool force = false)
    {
        if (Count == 0) return Current;
        Current = index == Current && !force ? (index + 1) % Count : index.Clamp(0, Count - 1);
        moving?.Stop();
        moving = this.Tween(highlight.AnchorMin.X * Count, Current, MoveSeconds, Highlight, real: true);
        return Current;
    }

    public void SetTabImmediately(int index)
    {
        if (Count == 0) return;
        moving?.Stop();
        Current = index.Clamp(0, Count - 1);
        Highlight(Current);
    }

    /// <summary>Moves the highlight to a tab. A fraction places the highlight between two tabs.</summary>
    private void Highlight(float place)
    {
        Place(highlight, place);
        for (int i = 0; i < Count; i++)
        {
            bool isCovered = MathF.Abs(place - i) < 0.5f;
            labels[i].Color = isCovered ? make.World.Ink : make.World.Tone(1);
        }
    }

    private void Place(RectTransform rect, float place)
    {
        (rect.AnchorMin, rect.AnchorMax) = (new(place / Count, 0), new((place + 1) / Count, 1));
        (rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, Vector2.Zero);
    }
}
