using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// A text in its place. Setting it is the dear part, drawing is cheap and can be done from any thread: keep it until the text,
/// its style or its room changes. Lengths count from the upper left corner of the room, or from the point where a text without one is drawn.
/// </summary>
public sealed class TextLayout : IDisposable
{
    /// <summary>How far a line reaches up and down from its baseline, and the height of capitals, as parts of the size.</summary>
    public const float Ascent = 0.96f, Descent = 0.25f, Capitals = 0.71f;

    private const float Slack = 1.0005f; // a room that was measured for its text must not break it

    /// <summary>Of the longest line.</summary>
    private const float ShortLine = 0.45f;

    [ThreadStatic] private static SKPaint? threadPaint;

    private readonly TextStyle style;
    private readonly TextConstraints room;
    private readonly Paragraph paragraph;
    private readonly TextLine[] lines;
    private readonly List<Ink> inks = [];
    private readonly SKShader? gradient;
    private readonly SKRect bounds; // of all that is drawn, and a little more
    private bool disposed;

    /// <param name="rich">Whether tags count (see <see cref="Markup"/>). Otherwise they show as they are: always so for players' names.</param>
    public TextLayout(string text, TextStyle style, TextConstraints? room = null, bool rich = false)
    {
        (this.style, this.room) = (style, room ?? TextConstraints.Unlimited);
        (Text, var runs) = rich ? Markup.Read(text, style) : Markup.Plain(text, style);
        paragraph = new(Text, runs);
        Size = FittingSize();
        var spans = Break(Size).Lines;
        if (this.room.Even || EndsShort(spans)) spans = Even(spans);
        paragraph.EndAtWords(spans, this.room.Width * Slack / Size);
        if (this.room.Ellipsis) Shorten(spans);
        lines = Place(spans);
        if (style.Gradient is { } colors)
            gradient = SKShader.CreateLinearGradient(new(0, -Capitals * Size), new(0, 0), [colors.Top, colors.Foot], SKShaderTileMode.Clamp);
        MakeInks(spans);
        Width = lines.Max(line => line.Width);
        bounds = new(lines.Min(line => line.X), lines[0].Top, lines.Max(line => line.X + line.Width), lines[^1].Bottom);
        bounds.Inflate(Size + style.Outline + Math.Abs(style.Shadow.X), Size + style.Outline + Math.Abs(style.Shadow.Y));
    }

    /// <summary>What is read: without the tags that count.</summary>
    public string Text { get; }

    /// <summary>The size that was found to fit.</summary>
    public float Size { get; }

    public IReadOnlyList<TextLine> Lines => lines;
    public float Width { get; }
    public float Height => lines[^1].Bottom - lines[0].Top;

    /// <summary>The width at full size if no line had to be broken.</summary>
    public float PreferredWidth => paragraph.Break(float.PositiveInfinity).Lines.Max(line => line.Width) * style.Size;

    /// <summary>The height at full size, with lines as wide as the room.</summary>
    public float PreferredHeight => HeightOf(Break(style.Size).Lines) * style.Size;

    public void Draw(SKCanvas canvas, float x, float y) => Draw(canvas, x, y, style.Color);

    /// <summary>In another colour than the style's. Its alpha holds for all parts of the text.</summary>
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

    /// <summary>Where a text field's caret stands before a character: a box without width.</summary>
    public SKRect Caret(int index)
    {
        index = Math.Clamp(index, 0, Text.Length);
        var line = lines.LastOrDefault(line => line.Start <= index, lines[0]);
        float x = line.X + paragraph.Width(line.Start, Math.Min(index, line.End)) * Size;
        return new(x, line.Top, x, line.Bottom);
    }

    /// <summary>The character before which the caret stands nearest to a point.</summary>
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

    private (List<LineSpan> Lines, bool Parted) Break(float size) => paragraph.Break(room.Wrap ? room.Width * Slack / size : float.PositiveInfinity);

    /// <summary>A word, or a syllable, is left over for the last line.</summary>
    private static bool EndsShort(List<LineSpan> spans) => spans.Count > 1 && spans[^1].Width < ShortLine * spans.Max(static span => span.Width);

    /// <summary>Looks for the narrowest room that needs no more lines.</summary>
    private List<LineSpan> Even(List<LineSpan> spans)
    {
        float low = 0, high = spans.Max(span => span.Width);
        for (int i = 0; i < 8 && spans.Count > 1; i++)
        {
            float middle = (low + high) / 2;
            var (lines, parted) = paragraph.Break(middle);
            if (parted || lines.Count > spans.Count) low = middle;
            else (spans, high) = (lines, middle);
        }
        return spans;
    }

    private float HeightOf(List<LineSpan> spans) => spans.SkipLast(1).Sum(span => span.Scale) * style.LineSpacing + spans[^1].Scale * (Ascent + Descent);

    private void Shorten(List<LineSpan> spans)
    {
        bool cut = false;
        for (; spans.Count > 1 && HeightOf(spans) * Size > room.Height * Slack; cut = true) spans.RemoveAt(spans.Count - 1);
        for (int i = 0; i < spans.Count; i++)
            if (!IsIn(spans[i], Size) || (cut && i == spans.Count - 1)) spans[i] = paragraph.Shorten(spans[i], room.Width * Slack / Size);
    }

    private TextLine[] Place(List<LineSpan> spans)
    {
        float top = Offset(room.Height, HeightOf(spans) * Size, (int)style.VerticalAlign);
        var placed = new TextLine[spans.Count];
        for (int i = 0; i < placed.Length; i++)
        {
            float size = spans[i].Scale * Size, width = spans[i].Width * Size;
            placed[i] = new(spans[i].Start, spans[i].End, Offset(room.Width, width, (int)style.Align), top + Ascent * size, width, size);
            top += style.LineSpacing * size;
        }
        return placed;
    }

    /// <param name="align">0 begin, 1 middle, 2 end.</param>
    private static float Offset(float room, float length, int align) => align == 0 ? 0 : ((float.IsFinite(room) ? room : 0) - length) * align / 2;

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

    /// <summary>Glyphs of one line and look; without a colour they have the text's own.</summary>
    private readonly record struct Ink(SKTextBlob Blob, float X, float Y, SKColor? Color, float Thickening);
}
