using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A text in its rectangle.</summary>
public class Label : Graphic, ILayoutItem
{
    private string text = "";
    private TextStyle style = new();
    private TextLayout? layout;
    private Vector2 room;
    private float? preferredWidth, preferredHeight;

    /// <summary>May contain the tags of <see cref="Markup"/>, unless it <see cref="IsPlain"/>.</summary>
    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (text == value) return;
            text = value;
            Changed();
        }
    }

    /// <summary>Shows tags as they were typed. Always for players' names and other foreign texts.</summary>
    public bool IsPlain { get; set { field = value; Changed(); } }

    /// <summary>Also sets the <see cref="Graphic.Color"/>, which can then be changed alone.</summary>
    public TextStyle Style
    {
        get => style;
        set
        {
            style = value;
            Color = value.Color;
            Changed();
        }
    }

    /// <summary>Size of the letters; with <see cref="MinFontSize"/> the largest they may have.</summary>
    public float Size
    {
        get => style.Size;
        set { if (style.Size != value) { style = style with { Size = value }; Changed(); } }
    }

    /// <summary>A text that doesn't fit becomes smaller, down to this size; 0 keeps its size.</summary>
    public float MinFontSize { get; set { if (field != value) { field = value; Changed(); } } }

    /// <summary>Breaks lines at the edge of the rectangle.</summary>
    public bool Wraps { get; set { if (field != value) { field = value; Changed(); } } } = true;

    /// <summary>Makes all lines about equally long, as suits centred texts.</summary>
    public bool HasEvenLines { get; set { if (field != value) { field = value; Changed(); } } }

    /// <summary>What still doesn't fit ends in an ellipsis.</summary>
    public bool HasEllipsis { get; set { if (field != value) { field = value; Changed(); } } }

    /// <summary>The size that was found to fit.</summary>
    public float FittedSize => Layout.Size;

    public float PreferredWidth => preferredWidth ??= text == "" ? 0 : MathF.Ceiling(Layout.PreferredWidth);

    public float PreferredHeight
    {
        get
        {
            if (text == "") return 0;
            var current = Layout;                            // forgets the height when the room has changed
            return preferredHeight ??= current.PreferredHeight;
        }
    }

    /// <summary>The text in its place, seen from the upper left corner of the rectangle, y down.</summary>
    public TextLayout Layout
    {
        get
        {
            if (layout is not null && room == Rect.Size) return layout;
            layout?.Dispose();
            (room, preferredHeight) = (Rect.Size, null);
            var box = new TextConstraints(room.X, room.Y) { Wrap = Wraps, Even = HasEvenLines, MinFontSize = MinFontSize, Ellipsis = HasEllipsis };
            return layout = new TextLayout(text, style, box, rich: !IsPlain);
        }
    }

    protected internal override SKRect Reach
    {
        get
        {
            var reach = Bounds;
            reach.Inflate(PreferredWidth + Size, PreferredHeight + Size);
            return reach;
        }
    }

    protected internal override object? Look => text == "" ? "" : Layout;

    protected internal override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (text != "" && Alpha > 0) Layout.Draw(canvas, 0, 0, (SKColor)Color.Clamp());
    }

    protected internal override void OnDestroyed()
    {
        layout?.Dispose();
        layout = null;
    }

    private void Changed()
    {
        layout?.Dispose();
        layout = null;
        preferredWidth = null;
        LayoutGroup.MarkChanged(this);
    }
}
