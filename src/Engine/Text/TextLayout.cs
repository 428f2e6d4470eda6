using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Text that has been broken into lines and can be drawn on any thread. Creating a layout is expensive but drawing it is cheap, so reuse
/// the layout until the text, style or available space changes.
/// </summary>
/// <remarks>
/// Positions are relative to the top left corner of the available space, or to the point at which the text is drawn if the space is
/// unlimited.
/// </remarks>
public sealed class TextLayout : IDisposable
{
    /// <summary>How far a line extends above its baseline, as a fraction of the font size.</summary>
    public const float Ascent = 0.96f;

    /// <summary>How far a line extends below its baseline, as a fraction of the font size.</summary>
    public const float Descent = 0.25f;

    /// <summary>Height of capital letters, as a fraction of the font size.</summary>
    public const float CapHeight = 0.71f;

    /// <summary>
    /// Factor by which text may exceed the available space. Otherwise, rounding errors could keep text from fitting into a space that was
    /// measured for it.
    /// </summary>
    private const float RoundingTolerance = 1.0005f;

    /// <summary>
    /// Minimum length of the last line, as a fraction of the longest line. If it is shorter, all lines are made about equally long.
    /// </summary>
    private const float ShortLineRatio = 0.45f;

    [ThreadStatic] private static SKPaint? threadPaint;

    private readonly TextStyle style;
    private readonly TextConstraints constraints;
    private readonly Paragraph paragraph;
    private readonly TextLine[] lines;
    private readonly List<TextPart> textParts = [];
    private readonly SKShader? gradient;
    private readonly SKRect bounds;                         // includes outline and shadow, plus a margin
    private bool isDisposed;

    /// <summary>
    /// Lays out text. Set <paramref name="rich"/> to apply <see cref="Markup"/> tags, but never for player names, in which tags must be
    /// shown as typed.
    /// </summary>
    public TextLayout(string text, TextStyle style, TextConstraints? constraints = null, bool rich = false)
    {
        this.style = style;
        this.constraints = constraints ?? TextConstraints.Unlimited;
        (Text, var runs) = rich ? Markup.Read(text, style) : Markup.ReadPlain(text, style);
        paragraph = new(Text, runs);
        FontSize = FindFittingSize();

        var spans = Break(FontSize).Lines;
        if (this.constraints.HasEvenLines || IsLastLineShort(spans)) spans = BalanceLines(spans);
        paragraph.BreakAtWords(spans, this.constraints.Width * RoundingTolerance / FontSize);
        if (this.constraints.HasEllipsis) Shorten(spans);

        lines = PlaceLines(spans);
        if (style.Gradient is { } colors)
            gradient = SKShader.CreateLinearGradient(new(0, -CapHeight * FontSize), new(0, 0), [colors.Top, colors.Bottom], SKShaderTileMode.Clamp);
        CreateTextParts(spans);

        Width = lines.Max(line => line.Width);
        bounds = new(lines.Min(line => line.X), lines[0].Top, lines.Max(line => line.X + line.Width), lines[^1].Bottom);
        bounds.Inflate(FontSize + style.OutlineWidth + Math.Abs(style.ShadowOffset.X), FontSize + style.OutlineWidth + Math.Abs(style.ShadowOffset.Y));
    }

    /// <summary>The visible text, without markup tags.</summary>
    public string Text { get; }

    /// <summary>Font size at which the text is drawn. Smaller than the requested size if the text had to shrink.</summary>
    public float FontSize { get; }

    public IReadOnlyList<TextLine> Lines => lines;
    public float Width { get; }
    public float Height => lines[^1].Bottom - lines[0].Top;

    /// <summary>Width at the requested font size if lines only break at newlines.</summary>
    public float PreferredWidth => paragraph.Break(float.PositiveInfinity).Lines.Max(line => line.Width) * style.Size;

    /// <summary>Height at the requested font size, with lines wrapped at the available width.</summary>
    public float PreferredHeight => HeightOf(Break(style.Size).Lines) * style.Size;

    public void Draw(SKCanvas canvas, float x, float y) => Draw(canvas, x, y, style.Color);

    /// <summary>
    /// Draws the text in the given colour. The colour's alpha also applies to the outline, the shadow and parts that have their own colour.
    /// </summary>
    public void Draw(SKCanvas canvas, float x, float y, SKColor color)
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        var paint = threadPaint ??= new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        bool isTranslucent = color.Alpha < 255 && (style.OutlineWidth > 0 || !style.ShadowOffset.IsEmpty);
        if (isTranslucent)
        {
            paint.Color = color;
            canvas.SaveLayer(SKRect.Create(x + bounds.Left, y + bounds.Top, bounds.Width, bounds.Height), paint);
            color = color.WithAlpha(255);
        }

        DrawShadowAndOutline(canvas, x, y, paint);
        DrawLetters(canvas, x, y, color, paint);

        if (isTranslucent) canvas.Restore();
    }

    private void DrawShadowAndOutline(SKCanvas canvas, float x, float y, SKPaint paint)
    {
        float scale = FontSize / style.Size;
        paint.StrokeWidth = style.OutlineWidth * 2 * scale;

        if (!style.ShadowOffset.IsEmpty)
        {
            paint.Style = style.OutlineWidth > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            paint.Color = style.ShadowColor;
            foreach (var part in textParts)
            {
                canvas.DrawText(
                    part.Blob,
                    x + part.X + style.ShadowOffset.X * scale,
                    y + part.Y + style.ShadowOffset.Y * scale,
                    paint);
            }
        }

        if (style.OutlineWidth > 0)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.Color = style.OutlineColor;
            foreach (var part in textParts) canvas.DrawText(part.Blob, x + part.X, y + part.Y, paint);
        }
    }

    private void DrawLetters(SKCanvas canvas, float x, float y, SKColor color, SKPaint paint)
    {
        foreach (var part in textParts)
        {
            paint.Color = part.Color?.WithAlpha(color.Alpha) ?? color;
            paint.Style = part.Thickening > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            paint.StrokeWidth = part.Thickening;

            if (gradient is null || part.Color is not null)
            {
                canvas.DrawText(part.Blob, x + part.X, y + part.Y, paint);
                continue;
            }

            canvas.Save();
            canvas.Translate(x + part.X, y + part.Y);
            paint.Shader = gradient;
            canvas.DrawText(part.Blob, 0, 0, paint);
            paint.Shader = null;
            canvas.Restore();
        }
    }

    /// <summary>Returns the caret position before the character at the given index, as a rectangle of zero width.</summary>
    public SKRect GetCaret(int index)
    {
        index = Math.Clamp(index, 0, Text.Length);
        var line = lines.LastOrDefault(line => line.Start <= index, lines[0]);
        float x = line.X + paragraph.Width(line.Start, Math.Min(index, line.End)) * FontSize;
        return new(x, line.Top, x, line.Bottom);
    }

    /// <summary>Returns the character index of the caret position closest to a point.</summary>
    public int IndexAt(float x, float y)
    {
        var line = lines.FirstOrDefault(line => y < line.Bottom, lines[^1]);
        return paragraph.FindNearestIndex(line.Start, line.End, (x - line.X) / FontSize);
    }

    public void Dispose()
    {
        isDisposed = true;
        foreach (var part in textParts) part.Blob.Dispose();
        gradient?.Dispose();
    }

    /// <summary>Returns the largest font size at which the text fits, found by binary search. Never less than the minimum size.</summary>
    private float FindFittingSize()
    {
        float low = constraints.MinFontSize, high = style.Size;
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
        var (spans, hasBrokenWord) = Break(size);
        return !hasBrokenWord && spans.All(span => FitsWidth(span, size)) && HeightOf(spans) * size <= constraints.Height * RoundingTolerance;
    }

    private bool FitsWidth(LineSpan span, float size) => span.Width * size <= constraints.Width * RoundingTolerance;

    private (List<LineSpan> Lines, bool HasBrokenWord) Break(float size) =>
        paragraph.Break(constraints.Wrap ? constraints.Width * RoundingTolerance / size : float.PositiveInfinity);

    /// <summary>Whether the last line is much shorter than the longest one, for example a single word.</summary>
    private static bool IsLastLineShort(List<LineSpan> spans) => spans.Count > 1 && spans[^1].Width < ShortLineRatio * spans.Max(static span => span.Width);

    /// <summary>Makes all lines about equally long by finding the smallest width that doesn't need more lines.</summary>
    private List<LineSpan> BalanceLines(List<LineSpan> spans)
    {
        float low = 0, high = spans.Max(span => span.Width);
        for (int i = 0; i < 8 && spans.Count > 1; i++)
        {
            float middle = (low + high) / 2;
            var (lines, hasBrokenWord) = paragraph.Break(middle);
            if (hasBrokenWord || lines.Count > spans.Count) low = middle;
            else
            {
                spans = lines;
                high = middle;
            }
        }
        return spans;
    }

    private float HeightOf(List<LineSpan> spans) => spans.SkipLast(1).Sum(span => span.Scale) * style.LineSpacing + spans[^1].Scale * (Ascent + Descent);

    /// <summary>Replaces text that doesn't fit with an ellipsis.</summary>
    private void Shorten(List<LineSpan> spans)
    {
        bool cut = false;
        while (spans.Count > 1 && HeightOf(spans) * FontSize > constraints.Height * RoundingTolerance)
        {
            spans.RemoveAt(spans.Count - 1);
            cut = true;
        }

        for (int i = 0; i < spans.Count; i++)
        {
            bool isCutHere = cut && i == spans.Count - 1;
            if (!FitsWidth(spans[i], FontSize) || isCutHere)
                spans[i] = paragraph.Shorten(spans[i], constraints.Width * RoundingTolerance / FontSize);
        }
    }

    private TextLine[] PlaceLines(List<LineSpan> spans)
    {
        float top = Offset(constraints.Height, HeightOf(spans) * FontSize, (int)style.VerticalAlign);
        var placed = new TextLine[spans.Count];
        for (int i = 0; i < placed.Length; i++)
        {
            float size = spans[i].Scale * FontSize;
            float width = spans[i].Width * FontSize;
            placed[i] = new(spans[i].Start, spans[i].End, Offset(constraints.Width, width, (int)style.Align), top + Ascent * size, width, size);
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

    private void CreateTextParts(List<LineSpan> spans)
    {
        using var blobMaker = new BlobMaker();
        for (int i = 0; i < lines.Length; i++)
        {
            float x = 0;
            var format = default((SKColor? Color, float Thickening));

            foreach (var piece in paragraph.GetPieces(spans[i]))
            {
                float size = piece.Run.Scale * FontSize;
                foreach (var run in piece.Word.GlyphRuns)
                {
                    var next = (piece.Run.Color, run.Face.Thickening * size);
                    if (next != format) AddTextPart(blobMaker.Build(), lines[i], format);
                    format = next;
                    blobMaker.Add(run, x, size);
                }
                x += piece.Word.Width * size;
            }

            AddTextPart(blobMaker.Build(), lines[i], format);
        }
    }

    private void AddTextPart(SKTextBlob? blob, TextLine line, (SKColor? Color, float Thickening) format)
    {
        if (blob is not null) textParts.Add(new(blob, line.X, line.Baseline, format.Color, format.Thickening));
    }

    /// <summary>Part of a line with a single format, ready to be drawn. If its colour is null, the default text colour is used.</summary>
    private readonly record struct TextPart(SKTextBlob Blob, float X, float Y, SKColor? Color, float Thickening);
}
