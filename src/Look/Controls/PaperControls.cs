using System.Numerics;
using System.Reflection;
using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Creates UI controls in the paper style of a world. New controls are 100 by 100 canvas units, in the centre of their parent. Set their
/// rectangle, or leave that to a layout group.
/// </summary>
public sealed partial class PaperControls(PaperWorld world)
{
    /// <summary>Minimum font size when text is shrunk to fit, in canvas units.</summary>
    private const float MinTextSize = 18;

    /// <summary>Space to the left and right of a button's content, in canvas units.</summary>
    private const float ButtonPadding = 14;

    /// <summary>
    /// Maximum area of a cached card image, in square canvas units. Larger cards are drawn every frame, because that is faster than
    /// allocating such a large image.
    /// </summary>
    private const float MaxCachedCardArea = 400 * 400;

    public PaperWorld World => world;

    /// <summary>
    /// Creates an object that shows a static drawing. The drawing is cached as an image until <see cref="CachedGraphic.Redraw"/> is called.
    /// </summary>
    /// <param name="parent">Parent of the new object.</param>
    /// <param name="name">Name of the new object.</param>
    /// <param name="draw">Draws the contents at the given size. The origin is the top left corner.</param>
    /// <param name="cacheKey">
    /// Key for sharing the cached image with other objects that look the same. Pass null if the drawing is unique.
    /// </param>
    /// <param name="overhang">How far the drawing extends beyond its rectangle on each side, in canvas units.</param>
    public Painting Paint(RectTransform parent, string name, Action<Paper, Vector2> draw, object? cacheKey = null, float overhang = 0) =>
        AddPainting(parent, name, null, (paper, size, _) => draw(paper, size), cacheKey, overhang);

    /// <summary>Creates an object whose drawing depends on a state. Each state has its own cached image.</summary>
    /// <param name="parent">Parent of the new object.</param>
    /// <param name="name">Name of the new object.</param>
    /// <param name="state">Returns everything that the drawing depends on, except its size. States are compared by value.</param>
    /// <param name="draw">
    /// Draws the contents for the given state. It may run on another thread, after the state has changed again, so it must be static and
    /// use only its arguments.
    /// </param>
    /// <param name="cacheKey">
    /// Key for sharing the cached images with other objects that look the same. Pass null if the drawing is unique.
    /// </param>
    /// <param name="overhang">How far the drawing extends beyond its rectangle on each side, in canvas units.</param>
    public Painting Paint<T>(RectTransform parent, string name, Func<T> state, Action<Paper, Vector2, T> draw, object? cacheKey = null, float overhang = 0)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        if (draw.Target?.GetType().GetFields(own).Length > 0)
            throw new ArgumentException($"The function that draws \"{name}\" must be static. Pass everything it needs as its state.", nameof(draw));

        return AddPainting(parent, name, () => state(), (paper, size, now) => draw(paper, size, (T)now!), cacheKey, overhang);
    }

    /// <summary>Creates a pale card with a coloured strip along its bottom edge. The card blocks clicks on anything behind it.</summary>
    /// <param name="parent">Parent of the card.</param>
    /// <param name="strip">Colour of the strip, or null for a neutral tone.</param>
    /// <param name="cornerRadius">Corner radius, in canvas units.</param>
    /// <param name="stripHeight">Height of the strip, in canvas units. 0 also removes the shadow.</param>
    public RectTransform Card(RectTransform parent, SKColor? strip = null, float cornerRadius = Style.CornerRadius, float stripHeight = Style.StripHeight)
    {
        var card = Paint(
            parent,
            "Card",
            (p, s) => CardParts.Card(p, Box(0, 0, s.X, s.Y, cornerRadius), strip ?? world.Tone(3.4f), stripHeight),
            ("card", strip, cornerRadius, stripHeight),
            overhang: 30);
        card.IsPointerTarget = true;
        card.MaxCachedArea = MaxCachedCardArea;
        return card.Rect;
    }

    /// <summary>Creates a text label. The font shrinks if the text doesn't fit.</summary>
    public Label Text(RectTransform parent, string text, float size = 28, SKColor? color = null, bool heavy = true, SKTextAlign align = SKTextAlign.Left) =>
        new SceneObject("Text", parent).Add(new Label
        {
            Style = new()
            {
                Face = heavy ? Typefaces.Heavy : Typefaces.Regular,
                Size = size,
                Color = color ?? world.Ink,
                Align = align,
                VerticalAlign = VerticalAlign.Middle,
            },
            MinFontSize = MinTextSize,
            Text = text,
        });

    /// <summary>
    /// Creates an icon in its own colours, or in a single colour if <paramref name="flat"/> is set. Symbols such as a tick always have a
    /// single colour.
    /// </summary>
    public Painting Icon(RectTransform parent, Icon icon, SKColor? flat = null)
    {
        if (Icons.IsSymbol(icon)) flat ??= world.Ink;
        return Paint(parent, icon.ToString(), Draw, ("icon", icon, flat), overhang: 4);

        void Draw(Paper p, Vector2 size)
        {
            var (at, r) = (P(size.X / 2, size.Y / 2), MathF.Min(size.X, size.Y) / 2);
            if (flat is { } color) Icons.DrawFlat(p, icon, at, r, color);
            else Icons.Draw(p, icon, at, r);
        }
    }

    /// <summary>Creates an on/off switch, 128 by 64 canvas units.</summary>
    public Toggle Switch(RectTransform parent, bool isOn = false)
    {
        var toggle = new Toggle { IsOn = isOn };
        var slot = Paint(
            parent, "Switch", () => toggle.IsOn, static (p, s, isOn) => p.Hole(p.World.Tone(isOn ? 4.4f : 6.6f), 4, Box(0, 0, s.X, s.Y, s.Y / 2)), "switch");
        slot.IsPointerTarget = true;
        slot.Rect.SizeDelta = new(128, 64);

        var knob = Paint(slot.Rect, "Knob", () => toggle.IsOn, Knob, "knob", overhang: 20);
        knob.Rect.SizeDelta = new(56);
        knob.Rect.Anchor(0, 0.5f);
        knob.Object.Add(new SwitchKnob { Toggle = toggle, OffX = 32, OnX = 96 });

        return slot.Object.Add(toggle);

        static void Knob(Paper p, Vector2 size, bool isOn)
        {
            var middle = P(size.X / 2, size.Y / 2);
            CardParts.Card(p, Disc(middle, size.X / 2), p.World.Tone(isOn ? 6 : 7.6f), 4);
            if (isOn) Icons.DrawFlat(p, Look.Icon.Check, middle, 14, p.Ink);
        }
    }

    /// <summary>Creates a text field. If the length is limited, the field also shows a character count.</summary>
    /// <param name="parent">Parent of the field.</param>
    /// <param name="hint">Text shown while the field is empty.</param>
    /// <param name="maxLength">Maximum number of characters, or 0 for no limit.</param>
    public TextField Field(RectTransform parent, string hint = "", int maxLength = 0)
    {
        var hole = Paint(parent, "Field", (p, s) => p.Hole(world.Tone(7), 4, Box(0, 0, s.X, s.Y, 16)), "field");
        var style = new TextStyle { Face = Typefaces.Heavy, Size = 40, Color = world.Tone(0) };
        var field = TextField.Create(hole.Rect, style, hint, padding: 28, extraRightPadding: maxLength == 0 ? 0 : 90);
        field.MaxLength = maxLength;
        field.CaretColor = Style.Gold;
        field.SelectionColor = world.Tone(5);
        field.InputRejected += () => PaperMotion.Shake(hole.Rect);
        if (maxLength == 0) return field;

        var count = Text(hole.Rect, "", 23, world.Tone(2), heavy: false, SKTextAlign.Right);
        count.Rect.Stretch(right: 28);
        field.TextChanged += Count;
        Count("");
        return field;

        void Count(string text) => count.Text = $"{text.Length} / {maxLength}";
    }

    private Painting AddPainting(
        RectTransform parent, string name,
        Func<object?>? state,
        Action<Paper, Vector2, object?> draw,
        object? cacheKey, float overhang) =>
        new SceneObject(name, parent).Add(new Painting
        {
            SharedKey = cacheKey is null ? null : (cacheKey, world),
            State = state,
            Overhang = overhang,
            Painter = (canvas, size, now) =>
            {
                using var paper = new Paper(canvas, world);
                draw(paper, size, now);
            },
        });

    /// <summary>Draws the focus frame around the selected control. Assign this method to <see cref="EventSystem.FocusMark"/>.</summary>
    public static void DrawFocus(SKCanvas canvas, Vector2 size)
    {
        // Gold alone would be hard to see on light paper.
        using var pen = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 9, Color = SKColors.Black.WithAlpha(150) };
        var outline = SKRect.Create(-9, -9, size.X + 18, size.Y + 18 + Style.StripHeight);
        canvas.DrawRoundRect(outline, Style.CornerRadius + 8, Style.CornerRadius + 8, pen);

        pen.StrokeWidth = 5;
        pen.Color = Style.Gold;
        canvas.DrawRoundRect(outline, Style.CornerRadius + 8, Style.CornerRadius + 8, pen);
    }
}
