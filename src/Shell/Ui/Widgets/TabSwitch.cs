using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>A few values, or the parts of a page, side by side in one slot. A card lies on the chosen one.</summary>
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

    /// <summary>300 by 72, and without a tab so far.</summary>
    public static TabSwitch Build(PageMaker make, RectTransform parent)
    {
        var slot = make.Paper.Paint(parent, "Tabs", static (p, s) => p.Hole(p.World.Tone(7.8f), 4, Shape.Box(0, 0, s.X, s.Y, Style.Round)), "tabs", overhang: 4);
        slot.Rect.SizeDelta = new(300, Style.Touch);
        var inside = new SceneObject("Inside", slot.Rect).Rect.Stretch(Edge, Edge + 4, Edge, Edge);
        return slot.Object.Add(new TabSwitch(make, inside, make.Paper.Card(inside, round: 16, show: 4)));
    }

    /// <summary>Adds tabs that share the width; each tells its place when it is clicked.</summary>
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

    /// <summary>Chooses a tab. Chosen again, it gives way to the next one, and the last to the first.</summary>
    /// <param name="force">Chosen again, it stays.</param>
    /// <returns>The tab that is chosen now.</returns>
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
        Highlight(Current = index.Clamp(0, Count - 1));
    }

    private void Highlight(float place)
    {
        Place(highlight, place);
        for (int i = 0; i < Count; i++) labels[i].Color = MathF.Abs(place - i) < 0.5f ? make.World.Ink : make.World.Tone(1);
    }

    private void Place(RectTransform rect, float place)
    {
        (rect.AnchorMin, rect.AnchorMax) = (new(place / Count, 0), new((place + 1) / Count, 1));
        (rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, Vector2.Zero);
    }
}
