using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// A text that has been broken into lines and is ready to be drawn. Creating a layout is expensive, but drawing it is cheap and works on
/// any thread. Keep it until the text, its style or its space changes. Positions are relative to the top left corner of that space. If the
/// space is unlimited, they are relative to the point at which the text is drawn.
/// </summary>
public sealed class TextLayout : IDisposable
{
    /// <summary>How far a line extends above its baseline, as a fraction of the font size.</summary>
    public const float Ascent = 0.96f;

    /// <summary>How far a line extends below its baseline, as a fraction of the font size.</summary>
    public const float Descent = 0.25f;

    /// <summary>Height of capital letters, as a fraction of the font size.</summary>
    public const float Capitals = 0.71f;

    /// <summary>Factor that allows for rounding errors, so that a text always fits into a space that was measured for it.</summary>
    private const float Slack = 1.0005f;

    /// <summary>Fraction of the longest line below which the last line counts as too short.</summary>
    private const float ShortLine = 0.45f;

    [ThreadStatic] private static SKPaint? threadPaint;

    private readonly TextStyle style;
    private readonly TextConstraints room;
    private readonly Paragraph paragraph;
    private readonly TextLine[] lines;
    private readonly List<Ink> inks = [];
    private readonly SKShader? gradient;
    private readonly SKRect bounds;                         // includes outline and shadow, with some margin
    private bool disposed;

    /// <summary>
    /// Lays out a text. Set <paramref name="rich"/> to apply the tags of <see cref="Markup"/>. Never do so for player names, whose tags
    /// must be shown as typed.
    /// </summary>
    public TextLayout(string text, TextStyle style, TextConstraints? room = null, bool rich = false)
    {
        this.style = style;
        this.room = room ?? TextConstraints.Unlimited;
        (Text, var runs) = rich ? Markup.Read(text, style) : Markup.Plain(text, style);
        paragraph = new(Text, runs);
        Size = FittingSize();

        var spans = Break(Size).Lines;
        if (this.room.Even || EndsShort(spans)) spans = Even(spans);
        paragraph.EndAtWords(spans, this.room.Width * Slack / Size);
        if (this.room.Ellipsis) Shorten(spans);

        lines = Place(spans);
        if (style.Gradient is { } colors)
            gradient = SKShader.CreateLinearGradient(new(0, -Capitals * Size), new(0, 0), [colors.Top, colors.Bottom], SKShaderTileMode.Clamp);
        MakeInks(spans);

        Width = lines.Max(line => line.Width);
        bounds = new(lines.Min(line => line.X), lines[0].Top, lines.Max(line => line.X + line.Width), lines[^1].Bottom);
        bounds.Inflate(Size + style.Outline + Math.Abs(style.Shadow.X), Size + style.Outline + Math.Abs(style.Shadow.Y));
    }

    /// <summary>The visible text, without markup tags.</summary>
    public string Text { get; }

    /// <summary>Font size at which the text is drawn. Smaller than the requested size if the text had to shrink.</summary>
    public float Size { get; }

    public IReadOnlyList<TextLine> Lines => lines;
    public float Width { get; }
    public float Height => lines[^1].Bottom - lines[0].Top;

    /// <summary>Width at the requested font size if lines only break at newlines.</summary>
    public float PreferredWidth => paragraph.Break(float.PositiveInfinity).Lines.Max(line => line.Width) * style.Size;

    /// <summary>Height at the requested font size, with lines that break at the available width.</summary>
    public float PreferredHeight => HeightOf(Break(style.Size).Lines) * style.Size;

    public void Draw(SKCanvas canvas, float x, float y) => Draw(canvas, x, y, style.Color);

    /// <summary>
    /// Draws the text in another colour. The alpha also applies to the outline, the shadow and parts that have their own colour.
    /// </summary>
    public void Draw(SKCanvas canvas, float x, float y, SKColor color)
    {
        ObjectDisposedException.ThrowIf(disposed, this);
        var paint = threadPaint ??= new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        bool sheer = color.Alpha < 255 && (style.Outline > 0 || !style.Shadow.IsEmpty);
        if (sheer)
        {
            paint.Color = color;
            canvas.SaveLayer(SKRect.Create(x + bounds.Left, y + bounds.Top, bounds.Width, bounds.Height), paint);
            color = color.WithAlpha(255);
        }

        DrawBehind(canvas, x, y, paint);
        DrawFace(canvas, x, y, color, paint);

        if (sheer) canvas.Restore();
    }

    private void DrawBehind(SKCanvas canvas, float x, float y, SKPaint paint)
    {
        float scale = Size / style.Size;
        paint.StrokeWidth = style.Outline * 2 * scale;

        if (!style.Shadow.IsEmpty)
        {
            paint.Style = style.Outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            paint.Color = style.ShadowColor;
            foreach (var ink in inks) canvas.DrawText(ink.Blob, x + ink.X + style.Shadow.X * scale, y + ink.Y + style.Shadow.Y * scale, paint);
        }

        if (style.Outline > 0)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.Color = style.OutlineColor;
            foreach (var ink in inks) canvas.DrawText(ink.Blob, x + ink.X, y + ink.Y, paint);
        }
    }

    private void DrawFace(SKCanvas canvas, float x, float y, SKColor color, SKPaint paint)
    {
        foreach (var ink in inks)
        {
            paint.Color = ink.Color?.WithAlpha(color.Alpha) ?? color;
            paint.Style = ink.Thickening > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            paint.StrokeWidth = ink.Thickening;

            if (gradient is null || ink.Color is not null)
            {
                canvas.DrawText(ink.Blob, x + ink.X, y + ink.Y, paint);
                continue;
            }

            canvas.Save();
            canvas.Translate(x + ink.X, y + ink.Y);
            paint.Shader = gradient;
            canvas.DrawText(ink.Blob, 0, 0, paint);
            paint.Shader = null;
            canvas.Restore();
        }
    }

    /// <summary>Returns the position of a caret before a character, as a rectangle of zero width.</summary>
    public SKRect Caret(int index)
    {
        index = Math.Clamp(index, 0, Text.Length);
        var line = lines.LastOrDefault(line => line.Start <= index, lines[0]);
        float x = line.X + paragraph.Width(line.Start, Math.Min(index, line.End)) * Size;
        return new(x, line.Top, x, line.Bottom);
    }

    /// <summary>Returns the character index at which a caret is closest to a point.</summary>
    public int IndexAt(float x, float y)
    {
        var line = lines.FirstOrDefault(line => y < line.Bottom, lines[^1]);
        return paragraph.Nearest(line.Start, line.End, (x - line.X) / Size);
    }

    public void Dispose()
    {
        disposed = true;
        foreach (var ink in inks) ink.Blob.Dispose();
        gradient?.Dispose();
    }

    /// <summary>Returns the largest font size at which the text fits, found by binary search. Never less than the minimum size.</summary>
    private float FittingSize()
    {
        float low = room.MinFontSize, high = style.Size;
        if (low <= 0 || low >= high || Fits(high)) return high;
        for (int i = 0; i < 6; i++)
        {
            float middle = (low + high) / 2;
            if (Fits(middle)) low = middle;
            else high = middle;
        }
        return low;
    }

    private bool Fits(float size)
    {
        var (spans, parted) = Break(size);
        return !parted && spans.All(span => IsIn(span, size)) && HeightOf(spans) * size <= room.Height * Slack;
    }

    private bool IsIn(LineSpan span, float size) => span.Width * size <= room.Width * Slack;

    private (List<LineSpan> Lines, bool HasBrokenWord) Break(float size) =>
        paragraph.Break(room.Wrap ? room.Width * Slack / size : float.PositiveInfinity);

    /// <summary>Whether the last line is much shorter than the others, for example a single word.</summary>
    private static bool EndsShort(List<LineSpan> spans) => spans.Count > 1 && spans[^1].Width < ShortLine * spans.Max(static span => span.Width);

    /// <summary>Makes all lines about equally long: finds the smallest width that doesn't need more lines.</summary>
    private List<LineSpan> Even(List<LineSpan> spans)
    {
        float low = 0, high = spans.Max(span => span.Width);
        for (int i = 0; i < 8 && spans.Count > 1; i++)
        {
            float middle = (low + high) / 2;
            var (lines, parted) = paragraph.Break(middle);
            if (parted || lines.Count > spans.Count) low = middle;
            else
            {
                spans = lines;
                high = middle;
            }
        }
        return spans;
    }

    private float HeightOf(List<LineSpan> spans) => spans.SkipLast(1).Sum(span => span.Scale) * style.LineSpacing + spans[^1].Scale * (Ascent + Descent);

    /// <summary>Removes text that doesn't fit and puts an ellipsis in its place.</summary>
    private void Shorten(List<LineSpan> spans)
    {
        bool cut = false;
        while (spans.Count > 1 && HeightOf(spans) * Size > room.Height * Slack)
        {
            spans.RemoveAt(spans.Count - 1);
            cut = true;
        }

        for (int i = 0; i < spans.Count; i++)
        {
            bool isCutHere = cut && i == spans.Count - 1;
            if (!IsIn(spans[i], Size) || isCutHere) spans[i] = paragraph.Shorten(spans[i], room.Width * Slack / Size);
        }
    }

    private TextLine[] Place(List<LineSpan> spans)
    {
        float top = Offset(room.Height, HeightOf(spans) * Size, (int)style.VerticalAlign);
        var placed = new TextLine[spans.Count];
        for (int i = 0; i < placed.Length; i++)
        {
            float size = spans[i].Scale * Size;
            float width = spans[i].Width * Size;
            placed[i] = new(spans[i].Start, spans[i].End, Offset(room.Width, width, (int)style.Align), top + Ascent * size, width, size);
            top += style.LineSpacing * size;
        }
        return placed;
    }

    /// <summary>Returns the position of an aligned text along one axis.</summary>
    /// <param name="available">Available length. If it is infinite, the text is aligned with the origin.</param>
    /// <param name="length">Length of the text.</param>
    /// <param name="align">0 for the start, 1 for the centre, 2 for the end.</param>
    private static float Offset(float available, float length, int align)
    {
        if (align == 0) return 0;
        if (!float.IsFinite(available)) available = 0;
        return (available - length) * align / 2;
    }

    private void MakeInks(List<LineSpan> spans)
    {
        using var maker = new BlobMaker();
        for (int i = 0; i < lines.Length; i++)
        {
            float x = 0;
            var look = default((SKColor? Color, float Thickening));

            foreach (var piece in paragraph.On(spans[i]))
            {
                float size = piece.Run.Scale * Size;
                foreach (var stretch in piece.Word.Stretches)
                {
                    var next = (piece.Run.Color, stretch.Face.Thickening * size);
                    if (next != look) Keep(maker.Done(), lines[i], look);
                    look = next;
                    maker.Add(stretch, x, size);
                }
                x += piece.Word.Width * size;
            }

            Keep(maker.Done(), lines[i], look);
        }
    }

    private void Keep(SKTextBlob? blob, TextLine line, (SKColor? Color, float Thickening) look)
    {
        if (blob is not null) inks.Add(new(blob, line.X, line.Baseline, look.Color, look.Thickening));
    }

    /// <summary>Part of a line that has a single format, ready to be drawn. A colour of null stands for the text's own.</summary>
    private readonly record struct Ink(SKTextBlob Blob, float X, float Y, SKColor? Color, float Thickening);
}
