using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Displays text within its rectangle.</summary>
public class Label : Graphic, ILayoutItem
{
    private string text = "";
    private TextStyle style = new();
    private TextLayout? layout;
    private Vector2 layoutSize;
    private float? preferredWidth, preferredHeight;

    /// <summary>The text to display. May contain <see cref="Markup"/> tags unless <see cref="IsPlain"/> is set.</summary>
    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (text == value) return;
            text = value;
            InvalidateLayout();
        }
    }

    /// <summary>
    /// Whether to show markup tags as plain text instead of applying them. Always set this for player names and other untrusted text.
    /// </summary>
    public bool IsPlain { get; set { field = value; InvalidateLayout(); } }

    /// <summary>Style of the text. Setting it also sets <see cref="Graphic.Color"/>, which can be changed separately afterwards.</summary>
    public TextStyle Style
    {
        get => style;
        set
        {
            style = value;
            Color = value.Color;
            InvalidateLayout();
        }
    }

    /// <summary>Font size, in canvas units. If <see cref="MinFontSize"/> is set, this is the maximum, and text shrinks to fit.</summary>
    public float FontSize
    {
        get => style.Size;
        set
        {
            if (style.Size == value) return;
            style = style with { Size = value };
            InvalidateLayout();
        }
    }

    /// <summary>Smallest font size to which the text may shrink to fit. 0 prevents shrinking.</summary>
    public float MinFontSize { get; set { if (field != value) { field = value; InvalidateLayout(); } } }

    /// <summary>Whether text wraps at the edge of the rectangle.</summary>
    public bool Wraps { get; set { if (field != value) { field = value; InvalidateLayout(); } } } = true;

    /// <summary>Whether to break the text into lines of similar length, which suits centred text.</summary>
    public bool HasEvenLines { get; set { if (field != value) { field = value; InvalidateLayout(); } } }

    /// <summary>Whether text that doesn't fit, even after shrinking, is cut off with an ellipsis.</summary>
    public bool HasEllipsis { get; set { if (field != value) { field = value; InvalidateLayout(); } } }

    /// <summary>Actual font size, after shrinking the text to fit.</summary>
    public float FittedFontSize => Layout.FontSize;

    public float PreferredWidth => preferredWidth ??= text == "" ? 0 : MathF.Ceiling(Layout.PreferredWidth);

    public float PreferredHeight
    {
        get
        {
            if (text == "") return 0;
            var current = Layout;                           // resets preferredHeight if the rectangle has changed
            return preferredHeight ??= current.PreferredHeight;
        }
    }

    /// <summary>Line breaks and character positions of the text, relative to the top left corner of the rectangle.</summary>
    public TextLayout Layout
    {
        get
        {
            if (layout is not null && layoutSize == Rect.Size) return layout;
            layout?.Dispose();
            layoutSize = Rect.Size;
            preferredHeight = null;
            var box = new TextConstraints(layoutSize.X, layoutSize.Y)
            {
                Wrap = Wraps,
                HasEvenLines = HasEvenLines,
                MinFontSize = MinFontSize,
                HasEllipsis = HasEllipsis,
            };
            return layout = new TextLayout(text, style, box, rich: !IsPlain);
        }
    }

    protected internal override SKRect MaxBounds
    {
        get
        {
            var reach = Bounds;
            reach.Inflate(PreferredWidth + FontSize, PreferredHeight + FontSize);
            return reach;
        }
    }

    protected internal override object? AppearanceKey => text == "" ? "" : Layout;

    protected internal override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (text != "" && Alpha > 0) Layout.Draw(canvas, 0, 0, (SKColor)Color.Clamp());
    }

    protected internal override void OnDestroyed()
    {
        layout?.Dispose();
        layout = null;
    }

    private void InvalidateLayout()
    {
        layout?.Dispose();
        layout = null;
        preferredWidth = null;
        LayoutGroup.MarkChanged(this);
    }
}
