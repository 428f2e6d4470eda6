using System.Numerics;
using System.Reflection;
using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Makes what pages are built of, cut from the paper of their world: the engine's controls with their look and their motion. A new one is 100 by 100
/// in the middle of its parent; set its rectangle, or leave it to a layout group.
/// </summary>
public sealed partial class PaperControls(PaperWorld world)
{
    /// <summary>Smallest size of a text that has to fit, and room at the sides of a button's text.</summary>
    private const float SmallestText = 18, Margin = 14;

    /// <summary>Square units.</summary>
    private const float MaxCachedCardPixels = 400 * 400;

    public PaperWorld World => world;

    /// <summary>A graphic on an object of its own, painted on paper and kept. It stays as it is until <see cref="CachedGraphic.Redraw"/>.</summary>
    /// <param name="look">All with an equal value share their pictures; null if this one is like no other.</param>
    public Painting Paint(RectTransform parent, string name, Action<Paper, Vector2> draw, object? look = null, float overhang = 0) =>
        AddPainting(parent, name, null, (paper, size, _) => draw(paper, size), look, overhang);

    /// <summary>One that changes: each of its states has a picture of its own.</summary>
    /// <param name="state">All that the drawing depends on besides its size, as values.</param>
    /// <param name="draw">
    /// Gets the state whose picture it paints. It runs later, on another thread, when the living state may be another: so it has to be static and know nothing else.
    /// </param>
    /// <inheritdoc cref="Paint(RectTransform, string, Action{Paper, Vector2}, object?, float)"/>
    public Painting Paint<T>(RectTransform parent, string name, Func<T> state, Action<Paper, Vector2, T> draw, object? look = null, float overhang = 0)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        if (draw.Target?.GetType().GetFields(own).Length > 0) throw new ArgumentException($"What paints \"{name}\" isn't static: hand it all that it needs as its state.", nameof(draw));
        return AddPainting(parent, name, () => state(), (paper, size, now) => draw(paper, size, (T)now!), look, overhang);
    }

    /// <summary>A sheet of pale card with a strip of colour below it. It covers what lies behind.</summary>
    public RectTransform Card(RectTransform parent, SKColor? strip = null, float round = Style.Round, float show = Style.Strip)
    {
        var card = Paint(
            parent, "Card", (p, s) => CardParts.Card(p, Box(0, 0, s.X, s.Y, round), strip ?? world.Tone(3.4f), show), ("card", strip, round, show), overhang: 30);
        (card.IsTarget, card.MaxCachedPixels) = (true, MaxCachedCardPixels);
        return card.Rect;
    }

    /// <summary>A text that becomes smaller where it has no room.</summary>
    public Label Text(RectTransform parent, string text, float size = 28, SKColor? color = null, bool heavy = true, SKTextAlign align = SKTextAlign.Left) =>
        new SceneObject("Text", parent).Add(new Label
        {
            Style = new() { Face = heavy ? Typefaces.Heavy : Typefaces.Regular, Size = size, Color = color ?? world.Ink, Align = align, VerticalAlign = VerticalAlign.Middle },
            MinFontSize = SmallestText,
            Text = text,
        });

    /// <summary>In its own colours, or flat in one; signs are always flat.</summary>
    public Painting Icon(RectTransform parent, Icon icon, SKColor? flat = null)
    {
        if (Icons.IsSign(icon)) flat ??= world.Ink;
        return Paint(parent, icon.ToString(), Draw, ("icon", icon, flat), overhang: 4);

        void Draw(Paper p, Vector2 size)
        {
            var (at, r) = (P(size.X / 2, size.Y / 2), MathF.Min(size.X, size.Y) / 2);
            if (flat is { } color) Icons.Flat(p, icon, at, r, color);
            else Icons.Draw(p, icon, at, r);
        }
    }

    /// <summary>A card in a slot, 128 by 64: on the right it is on.</summary>
    public Toggle Switch(RectTransform parent, bool isOn = false)
    {
        var toggle = new Toggle { IsOn = isOn };
        var slot = Paint(
            parent, "Switch", () => toggle.IsOn, static (p, s, isOn) => p.Hole(p.World.Tone(isOn ? 4.4f : 6.6f), 4, Box(0, 0, s.X, s.Y, s.Y / 2)), "switch");
        slot.IsTarget = true;
        slot.Rect.SizeDelta = new(128, 64);
        var knob = Paint(slot.Rect, "Knob", () => toggle.IsOn, Knob, "knob", overhang: 20);
        knob.Rect.SizeDelta = new(56);
        knob.Rect.Anchor(0, 0.5f);
        knob.Object.Add(new SwitchKnob { Toggle = toggle, Off = 32, On = 96 });
        return slot.Object.Add(toggle);

        static void Knob(Paper p, Vector2 size, bool isOn)
        {
            var middle = P(size.X / 2, size.Y / 2);
            CardParts.Card(p, Disc(middle, size.X / 2), p.World.Tone(isOn ? 6 : 7.6f), 4);
            if (isOn) Icons.Flat(p, Look.Icon.Check, middle, 14, p.Ink);
        }
    }

    /// <summary>A hole to write in, with the count of characters if there is a limit.</summary>
    public TextField Field(RectTransform parent, string hint = "", int limit = 0)
    {
        var hole = Paint(parent, "Field", (p, s) => p.Hole(world.Tone(7), 4, Box(0, 0, s.X, s.Y, 16)), "field");
        var style = new TextStyle { Face = Typefaces.Heavy, Size = 40, Color = world.Tone(0) };
        var field = TextField.Create(hole.Rect, style, hint, padding: 28, beside: limit == 0 ? 0 : 90);
        (field.Limit, field.CaretColor, field.SelectionColor) = (limit, Style.Gold, world.Tone(5));
        field.Refused += () => PaperMotion.Shake(hole.Rect);
        if (limit == 0) return field;

        var count = Text(hole.Rect, "", 23, world.Tone(2), heavy: false, SKTextAlign.Right);
        count.Rect.Stretch(right: 28);
        field.TextChanged += Count;
        Count("");
        return field;

        void Count(string text) => count.Text = $"{text.Length} / {limit}";
    }

    private Painting AddPainting(RectTransform parent, string name, Func<object?>? state, Action<Paper, Vector2, object?> draw, object? look, float overhang) =>
        new SceneObject(name, parent).Add(new Painting
        {
            SharedKey = look is null ? null : (look, world),
            State = state,
            Overhang = overhang,
            Painter = (canvas, size, now) =>
            {
                using var paper = new Paper(canvas, world);
                draw(paper, size, now);
            },
        });

    /// <summary>Marks what keys act on; hand it to <see cref="EventSystem.FocusMark"/>.</summary>
    public static void DrawFocus(SKCanvas canvas, Vector2 size)
    {
        // Gold alone is lost on pages of light paper.
        using var pen = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 9, Color = SKColors.Black.WithAlpha(150) };
        var outline = SKRect.Create(-9, -9, size.X + 18, size.Y + 18 + Style.Strip);
        canvas.DrawRoundRect(outline, Style.Round + 8, Style.Round + 8, pen);
        (pen.StrokeWidth, pen.Color) = (5, Style.Gold);
        canvas.DrawRoundRect(outline, Style.Round + 8, Style.Round + 8, pen);
    }
}
