using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws cut paper: a flat face, an edge on the lamp's side, a soft shadow on what lies behind. One for each picture or frame.
/// </summary>
public sealed class Paper(SKCanvas canvas, PaperWorld world) : IDisposable
{
    private const int MeshFields = 10;

    private static readonly SKShader tooth = MakeTooth(512, 0.28f);
    private static readonly ushort[] meshCorners = [.. MeshCorners()];

    private readonly SKPaint paint = new() { IsAntialias = true };
    private readonly bool sweeps = PathArena.Open();

    public SKCanvas Canvas => canvas;
    public PaperWorld World => world;
    public SKColor Ink => world.Ink;

    /// <summary>
    /// Where 0, 0 of this drawing lies on the screen, in canvas units. An object that is drawn in a space of its own says it here, so that
    /// the lamp shines on it from the right side.
    /// </summary>
    public SKPoint Place { get; init; }

    /// <summary>How much of the drawing is seen from side to side: more than usual in a wide window.</summary>
    public float Width { get; init; } = Style.W;

    /// <summary>The direction from a place towards the lamp.</summary>
    public SKPoint Light(SKPoint from) => world.Light(from + Place);

    /// <summary>What changes seldom is drawn once, into a picture of the whole canvas.</summary>
    public static SKImage Keep(PaperWorld world, Action<Paper> draw, float width = Style.W, float height = Style.H)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)width, (int)height));
        using var paper = new Paper(surface.Canvas, world);
        draw(paper);
        return surface.Snapshot();
    }

    public void Fill(SKColor color, params ReadOnlySpan<SKPath> shapes)
    {
        paint.Color = color;
        foreach (var s in shapes)
            canvas.DrawPath(s, paint);
    }

    /// <summary>A large sheet: a little lighter near the lamp.</summary>
    public void Lit(SKColor near, SKColor far, SKPath shape)
    {
        using var shader = SKShader.CreateRadialGradient(world.Lamp, 1300, [near, far], SKShaderTileMode.Clamp);
        paint.Shader = shader;
        paint.IsDither = true;
        Fill(SKColors.Black, shape);
        paint.Shader = null;
        paint.IsDither = false;
    }

    /// <summary>Shapes cut as one piece of paper, <paramref name="edge"/> thick on the side of the light.</summary>
    public void Cut(SKColor face, SKColor lit, SKPoint light, float edge, params ReadOnlySpan<SKPath> shapes)
    {
        canvas.Save();
        canvas.Translate(light.X * edge, light.Y * edge);
        Fill(lit, shapes);
        canvas.Restore();
        Fill(face, shapes);
    }

    /// <summary>Three sheets inside each other: fire, frost, venom. The function cuts one for each size, 1 and less.</summary>
    public void Nest(Element e, Func<float, SKPath> cut)
    {
        Fill(e.Out, cut(1));
        Fill(e.Mid, cut(0.68f));
        Fill(e.In, cut(0.36f));
    }

    /// <summary>Folded: of all that is drawn, what lies in <paramref name="half"/> is a little darker.</summary>
    public void Fold(SKPath half, Action draw)
    {
        canvas.SaveLayer();
        draw();
        paint.BlendMode = SKBlendMode.SrcATop;
        Fill(Ink.WithAlpha(50), half);
        paint.BlendMode = SKBlendMode.SrcOver;
        canvas.Restore();
    }

    /// <summary>
    /// The shadow below a piece that lies <paramref name="lift"/> above what is behind it, in a tone of the same world. Blurred: for
    /// pictures that are kept, not for every frame.
    /// </summary>
    public void Shadow(float lift, float tone, params ReadOnlySpan<SKPath> shapes) => Shade(lift, world.Tone(tone), shapes);

    /// <summary>The shadow below a piece, in a colour of any world.</summary>
    public void Shade(float lift, SKColor color, params ReadOnlySpan<SKPath> shapes)
    {
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, MathF.Abs(lift) * 0.8f);
        canvas.Save();
        canvas.Translate(0, lift);
        (paint.MaskFilter, paint.Color) = (blur, color.WithAlpha(120));
        foreach (var shape in shapes)
        {
            if (shape.IsRoundRect)                          // blurred twenty times faster than any other path
            {
                using var card = shape.GetRoundRect();
                canvas.DrawRoundRect(card, paint);
            }
            else canvas.DrawPath(shape, paint);
        }
        paint.MaskFilter = null;
        canvas.Restore();
    }

    /// <summary>The shadow below a large sheet: blurred at a quarter of the size, it looks alike and takes a fraction of the time.</summary>
    /// <param name="area">Where it is seen.</param>
    public void ShadeLarge(float lift, SKColor color, SKRect area, SKPath sheet)
    {
        const float scale = 0.25f;
        using var surface = SKSurface.Create(new SKImageInfo((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale)));
        using (var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, MathF.Abs(lift) * 0.8f))
        using (var ink = new SKPaint { MaskFilter = blur, Color = color.WithAlpha(120), IsAntialias = true })
        {
            surface.Canvas.Scale(scale);
            surface.Canvas.Translate(-area.Left, lift - area.Top);
            surface.Canvas.DrawPath(sheet, ink);
        }
        using var image = surface.Snapshot();
        canvas.DrawImage(image, SKRect.Create(area.Left, area.Top, image.Width / scale, image.Height / scale), new SKSamplingOptions(SKFilterMode.Linear));
    }

    /// <summary>A hole in the paper: what shows below it lies in the shadow of the upper edge.</summary>
    /// <param name="shade">Of its shadow; the ink of this world if null. On the paper of other worlds that would be grey.</param>
    public void Hole(SKColor floor, float depth, SKPath shape, SKColor? shade = null)
    {
        Fill(floor, shape);
        HoleEdge(depth, shape, shade);
    }

    /// <summary>Only the shadow of the upper edge, over what is already seen through the hole.</summary>
    /// <inheritdoc cref="Hole"/>
    public void HoleEdge(float depth, SKPath shape, SKColor? shade = null)
    {
        canvas.Save();
        canvas.ClipPath(shape, antialias: true);
        SKRect r = shape.Bounds;
        Shade(depth, shade ?? Ink, Box(r.Left - 40, r.Top - 40, r.Width + 80, r.Height + 80).Less(shape));
        canvas.Restore();
    }

    /// <summary>A line of text. Where it is wider than <paramref name="room"/>, it takes a smaller size. Returns its width.</summary>
    public float Text(
        string text, float x, float y, float size, SKColor color, SKTextAlign align = SKTextAlign.Left, bool heavy = true,
        float room = float.MaxValue)
    {
        var line = Letters.Set(text, Letters.Fit(text, size, room, heavy), heavy);
        line.Draw(canvas, x - line.Width * (int)align / 2, y - line.Lines[0].Baseline, color);
        return line.Width;
    }

    public void Outline(SKColor color, float width, SKPath shape)
    {
        Pen(color, width, SKStrokeJoin.Round, SKStrokeCap.Butt);
        canvas.DrawPath(shape, paint);
        paint.IsStroke = false;
    }

    public void Line(SKPoint a, SKPoint b, float width, SKColor color)
    {
        Pen(color, width, SKStrokeJoin.Round, SKStrokeCap.Round);
        canvas.DrawLine(a, b, paint);
        paint.IsStroke = false;
    }

    /// <summary>An open line of straight pieces with sharp corners.</summary>
    public void Zigzag(SKColor color, float width, params SKPoint[] points)
    {
        using var b = new SKPathBuilder();
        b.AddPoly(points, false);
        Pen(color, width, SKStrokeJoin.Miter, SKStrokeCap.Butt);
        canvas.DrawPath(b.Done(), paint);
        paint.IsStroke = false;
    }

    /// <summary>Part of a ring, clockwise from the top.</summary>
    public void Arc(SKPoint at, float radius, float width, float part, SKColor color)
    {
        Pen(color, width, SKStrokeJoin.Round, SKStrokeCap.Round);
        canvas.DrawArc(new(at.X - radius, at.Y - radius, at.X + radius, at.Y + radius), -90, 360 * part, false, paint);
        paint.IsStroke = false;
    }

    private void Pen(SKColor color, float width, SKStrokeJoin join, SKStrokeCap cap)
    {
        paint.IsStroke = true;
        (paint.Color, paint.StrokeWidth, paint.StrokeJoin, paint.StrokeCap) = (color, width, join, cap);
    }

    /// <summary>Only for round fire, sparks and fireflies.</summary>
    public void Glow(SKPoint at, float radius, SKColor color, float alpha = 1)
    {
        SKColor Thin(float a) => color.WithAlpha((byte)(a * alpha));
        using var shader = SKShader.CreateRadialGradient(at, radius, [Thin(255), Thin(80), Thin(0)], [0, 0.4f, 1], SKShaderTileMode.Clamp);
        paint.Color = SKColors.Black;
        paint.Shader = shader;
        paint.BlendMode = SKBlendMode.Screen;
        canvas.DrawCircle(at, radius, paint);
        paint.Shader = null;
        paint.BlendMode = SKBlendMode.SrcOver;
    }

    /// <summary>
    /// A picture on cloth: <paramref name="to"/> takes 0..1 across and down to the canvas. Mirrored for a cloth that streams left, so that
    /// the picture still reads.
    /// </summary>
    public void Mesh(SKImage picture, bool mirrored, Func<SKPoint, SKPoint> to)
    {
        const int n = MeshFields;
        var at = new SKPoint[(n + 1) * (n + 1)];
        var from = new SKPoint[at.Length];
        for (int i = 0; i < at.Length; i++)
        {
            float x = i % (n + 1) / (float)n, y = i / (n + 1) / (float)n;
            at[i] = to(new(x, y));
            from[i] = new((mirrored ? 1 - x : x) * picture.Width, y * picture.Height);
        }
        using var shader = picture.ToShader(
            SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var mesh = SKVertices.CreateCopy(SKVertexMode.Triangles, at, from, null, meshCorners);
        paint.Color = SKColors.Black;
        paint.Shader = shader;
        canvas.DrawVertices(mesh, SKBlendMode.Dst, paint);
        paint.Shader = null;
    }

    /// <summary>Two triangles for each field.</summary>
    private static IEnumerable<ushort> MeshCorners()
    {
        const int row = MeshFields + 1;
        for (int y = 0; y < MeshFields; y++)
            for (int x = 0; x < MeshFields; x++)
                foreach (int corner in new[] { 0, 1, row, 1, row + 1, row })
                    yield return (ushort)(y * row + x + corner);
    }

    /// <summary>The tooth of the paper, once over a finished picture; what is see-through stays so.</summary>
    public void Grain()
    {
        paint.Color = SKColors.Black;
        paint.Shader = tooth;
        paint.BlendMode = SKBlendMode.SrcATop;
        canvas.DrawPaint(paint);
        paint.Shader = null;
        paint.BlendMode = SKBlendMode.SrcOver;
    }

    private static SKShader MakeTooth(int size, float strength)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size));
        using var noise = SKShader.CreatePerlinNoiseFractalNoise(0.35f, 0.7f, 3, 7, new SKPointI(size, size));
        foreach (int light in new[] { 0, 1 })               // dark specks, then light ones
        {
            float k = light == 1 ? strength : -strength;
            using var specks = SKColorFilter.CreateColorMatrix([
                0, 0, 0, 0, light, 0, 0, 0, 0, light, 0, 0, 0, 0, light, k, 0, 0, 0, -k / 2]);
            using var paint = new SKPaint { Shader = noise, ColorFilter = specks };
            surface.Canvas.DrawPaint(paint);
        }
        using var tile = surface.Snapshot();
        return tile.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat);
    }

    public void Dispose()
    {
        paint.Dispose();
        if (sweeps)
            PathArena.Sweep();
    }
}
