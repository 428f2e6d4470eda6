using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>A row of tabs for choosing a value or a section of a page. A card slides to the selected tab to highlight it.</summary>
public sealed class TabSwitch : UIScript
{
    private const float MoveSeconds = 0.1f, Inset = 6, TextSize = 28;

    private readonly PageMaker make;
    private readonly RectTransform tabArea, highlight;
    private readonly List<Label> labels = [];
    private Tween? highlightTween;

    private TabSwitch(PageMaker make, RectTransform tabArea, RectTransform highlight) => (this.make, this.tabArea, this.highlight) = (make, tabArea, highlight);

    public int Current { get; private set; }

    private int Count => labels.Count;

    /// <summary>
    /// Creates an empty tab switch, 300 by 72 canvas units in size. Call <see cref="SetupDynamicButton"/> to add the tabs.
    /// </summary>
    public static TabSwitch Build(PageMaker make, RectTransform parent)
    {
        var slot = make.Paper.Paint(
            parent, "Tabs", static (p, s) => p.Hole(p.World.Tone(7.8f), 4, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius)), "tabs", overhang: 4);
        slot.Rect.SizeDelta = new(300, Style.MinTouchSize);
        var tabArea = new SceneObject("Inside", slot.Rect).Rect.Stretch(Inset, Inset + 4, Inset, Inset);
        return slot.Object.Add(new TabSwitch(make, tabArea, make.Paper.Card(tabArea, cornerRadius: 16, stripHeight: 4)));
    }

    /// <summary>Adds tabs of equal width.</summary>
    /// <param name="count">Number of tabs.</param>
    /// <param name="clickAction">
    /// Called with the index of the clicked tab. It must call <see cref="SelectTab"/> to change the selection.
    /// </param>
    public void SetupDynamicButton(int count, Action<int> clickAction)
    {
        for (int i = 0; i < count; i++)
        {
            int index = i;
            var tab = new SceneObject($"{index}", tabArea);
            tab.Add<HitArea>();
            tab.Add<ClickSound>();

            var label = make.Paper.Text(tab.Rect, "", TextSize, align: SKTextAlign.Center);
            label.Wraps = false;
            label.Rect.Stretch(left: 8, right: 8);
            labels.Add(label);
            tab.Add<Button>().Clicked += () => clickAction(index);
        }

        for (int i = 0; i < Count; i++) SetAnchors((RectTransform)labels[i].Transform.Parent!, i);
        SetTabImmediately(Current);
    }

    public void SetTabText(int index, string text)
    {
        if (index >= 0 && index < Count) labels[index].Text = text;
    }

    /// <summary>Selects a tab. If it is already selected, the next tab is selected instead, wrapping around to the first.</summary>
    /// <param name="index">Index of the tab.</param>
    /// <param name="force">Pass true to keep the tab selected if it already is.</param>
    /// <returns>Index of the tab that is now selected.</returns>
    public int SelectTab(int index, bool force = false)
    {
        if (Count == 0) return Current;
        Current = index == Current && !force ? (index + 1) % Count : index.Clamp(0, Count - 1);
        highlightTween?.Stop();
        highlightTween = this.Tween(highlight.AnchorMin.X * Count, Current, MoveSeconds, Highlight, useRealTime: true);
        return Current;
    }

    public void SetTabImmediately(int index)
    {
        if (Count == 0) return;
        highlightTween?.Stop();
        Current = index.Clamp(0, Count - 1);
        Highlight(Current);
    }

    /// <summary>Moves the highlight to a tab index. A fractional position lies between two tabs.</summary>
    private void Highlight(float position)
    {
        SetAnchors(highlight, position);
        for (int i = 0; i < Count; i++)
        {
            bool isCovered = MathF.Abs(position - i) < 0.5f;
            labels[i].Color = isCovered ? make.World.Ink : make.World.Tone(1);
        }
    }

    private void SetAnchors(RectTransform rect, float position)
    {
        (rect.AnchorMin, rect.AnchorMax) = (new(position / Count, 0), new((position + 1) / Count, 1));
        (rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, Vector2.Zero);
    }
}
