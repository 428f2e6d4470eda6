using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws on a canvas in the game's paper-cut style. Shapes can have a bright edge facing the scene's lamp and a soft shadow below. Create
/// an instance for each image or frame, and dispose of it afterwards to free the outlines created with <see cref="Shape"/>.
/// </summary>
public sealed class Paper(SKCanvas canvas, PaperWorld world) : IDisposable
{
    /// <summary>Number of grid cells along each side of the mesh that <see cref="Mesh"/> draws.</summary>
    private const int MeshCells = 10;

    /// <summary>Tiling paper-grain texture.</summary>
    private static readonly SKShader grainShader = CreateGrainShader(512, 0.28f);
    private static readonly ushort[] meshCorners = [.. MeshCorners()];

    private readonly SKPaint paint = new() { IsAntialias = true };

    /// <summary>
    /// Whether disposing of this object frees the outlines. False if another <see cref="Paper"/> was already open on the same thread.
    /// </summary>
    private readonly bool ownsOutlines = PathArena.Open();

    public SKCanvas Canvas => canvas;
    public PaperWorld World => world;

    /// <summary>Darkest colour of the current world, mainly for text, archers, arrows and obstacles.</summary>
    public SKColor Ink => world.Ink;

    /// <summary>
    /// Position of the canvas origin on the screen, in canvas units. Set this when drawing an object in local coordinates, so that it is
    /// lit from the direction of the lamp.
    /// </summary>
    public SKPoint Origin { get; init; }

    /// <summary>Visible width of the drawing, in canvas units. Larger than <see cref="Style.W"/> in a wide window.</summary>
    public float Width { get; init; } = Style.W;

    /// <summary>Returns the direction from a position in this drawing towards the scene's lamp, as a unit vector.</summary>
    public SKPoint Light(SKPoint from) => world.Light(from + Origin);

    /// <summary>Renders a new image that can be cached. Use this for content that rarely changes.</summary>
    /// <param name="world">World that provides the colours and the light.</param>
    /// <param name="draw">Draws the contents of the image.</param>
    /// <param name="width">Width of the image, in pixels.</param>
    /// <param name="height">Height of the image, in pixels.</param>
    public static SKImage Render(PaperWorld world, Action<Paper> draw, float width = Style.W, float height = Style.H)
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

    /// <summary>Fills a large sheet of paper with a radial gradient around the scene's lamp.</summary>
    /// <param name="near">Colour at the lamp.</param>
    /// <param name="far">Colour far away from the lamp.</param>
    /// <param name="shape">Outline of the sheet.</param>
    public void FillLit(SKColor near, SKColor far, SKPath shape)
    {
        const float lightRadius = 1300;                     // canvas units
        using var shader = SKShader.CreateRadialGradient(world.Lamp, lightRadius, [near, far], SKShaderTileMode.Clamp);
        paint.Shader = shader;
        paint.IsDither = true;
        Fill(SKColors.Black, shape);
        paint.Shader = null;
        paint.IsDither = false;
    }

    /// <summary>Draws shapes as one piece of paper with a lit edge.</summary>
    /// <param name="face">Colour of the paper.</param>
    /// <param name="lit">Colour of the edge.</param>
    /// <param name="light">Direction towards the light, usually from <see cref="Light"/>.</param>
    /// <param name="edge">Thickness of the edge, in canvas units.</param>
    /// <param name="shapes">Outlines of the piece.</param>
    public void Cut(SKColor face, SKColor lit, SKPoint light, float edge, params ReadOnlySpan<SKPath> shapes)
    {
        canvas.Save();
        canvas.Translate(light.X * edge, light.Y * edge);
        Fill(lit, shapes);
        canvas.Restore();
        Fill(face, shapes);
    }

    /// <summary>Draws an elemental effect, such as fire, as three stacked sheets of paper.</summary>
    /// <param name="e">Colours of the sheets.</param>
    /// <param name="getOutline">Returns the outline of a sheet. Called with the relative sizes 1, 0.68 and 0.36.</param>
    public void DrawElement(Element e, Func<float, SKPath> getOutline)
    {
        Fill(e.Outer, getOutline(1));
        Fill(e.Middle, getOutline(0.68f));
        Fill(e.Inner, getOutline(0.36f));
    }

    /// <summary>Draws content as if it were on folded paper, with one half slightly darker.</summary>
    /// <param name="half">Outline of the half to darken.</param>
    /// <param name="draw">Draws the content.</param>
    public void DrawFolded(SKPath half, Action draw)
    {
        canvas.SaveLayer();
        draw();
        paint.BlendMode = SKBlendMode.SrcATop;
        Fill(Ink.WithAlpha(50), half);
        paint.BlendMode = SKBlendMode.SrcOver;
        canvas.Restore();
    }

    /// <summary>
    /// Draws a blurred shadow below a piece of paper, in one of the current world's tones. Blurring is slow, so use this only for cached
    /// images, not every frame.
    /// </summary>
    /// <param name="lift">Distance from the piece to the surface behind it, in canvas units.</param>
    /// <param name="tone">Tone of the shadow, from 0 (lightest) to 8 (darkest).</param>
    /// <param name="shapes">Outlines of the piece.</param>
    public void Shadow(float lift, float tone, params ReadOnlySpan<SKPath> shapes) => ShadowInColor(lift, world.Tone(tone), shapes);

    /// <summary>
    /// Draws a blurred shadow below a piece of paper, in any colour. Blurring is slow, so use this only for cached images.
    /// </summary>
    /// <param name="lift">Distance from the piece to the surface behind it, in canvas units.</param>
    /// <param name="color">Colour of the shadow.</param>
    /// <param name="shapes">Outlines of the piece.</param>
    public void ShadowInColor(float lift, SKColor color, params ReadOnlySpan<SKPath> shapes)
    {
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, MathF.Abs(lift) * 0.8f);
        canvas.Save();
        canvas.Translate(0, lift);
        paint.MaskFilter = blur;
        paint.Color = color.WithAlpha(120);
        foreach (var shape in shapes)
        {
            if (shape.IsRoundRect)                          // Skia blurs these twenty times faster than other paths
            {
                using var card = shape.GetRoundRect();
                canvas.DrawRoundRect(card, paint);
            }
            else canvas.DrawPath(shape, paint);
        }
        paint.MaskFilter = null;
        canvas.Restore();
    }

    /// <summary>
    /// Draws the blurred shadow of a large sheet of paper. Blurring at a quarter of the resolution looks the same but is much faster.
    /// </summary>
    /// <param name="lift">Distance from the sheet to the surface behind it, in canvas units. Negative values move the shadow up.</param>
    /// <param name="color">Colour of the shadow.</param>
    /// <param name="area">Area in which the shadow is visible.</param>
    /// <param name="sheet">Outline of the sheet.</param>
    public void LargeShadow(float lift, SKColor color, SKRect area, SKPath sheet)
    {
        const float scale = 0.25f;
        int width = (int)MathF.Ceiling(area.Width * scale);
        int height = (int)MathF.Ceiling(area.Height * scale);
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        using (var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, MathF.Abs(lift) * 0.8f))
        using (var ink = new SKPaint { MaskFilter = blur, Color = color.WithAlpha(120), IsAntialias = true })
        {
            surface.Canvas.Scale(scale);
            surface.Canvas.Translate(-area.Left, lift - area.Top);
            surface.Canvas.DrawPath(sheet, ink);
        }

        using var image = surface.Snapshot();
        var target = SKRect.Create(area.Left, area.Top, image.Width / scale, image.Height / scale);
        canvas.DrawImage(image, target, new SKSamplingOptions(SKFilterMode.Linear));
    }

    /// <summary>Draws a hole in the paper. Its upper edge casts a shadow on the surface that is visible through the hole.</summary>
    /// <param name="floor">Colour of the surface behind the hole.</param>
    /// <param name="depth">Distance from the paper to the surface behind it, in canvas units.</param>
    /// <param name="shape">Outline of the hole.</param>
    /// <param name="shadowColor">
    /// Colour of the shadow. Null uses this world's ink colour, which looks grey on paper from another world.
    /// </param>
    public void Hole(SKColor floor, float depth, SKPath shape, SKColor? shadowColor = null)
    {
        Fill(floor, shape);
        HoleShadow(depth, shape, shadowColor);
    }

    /// <summary>Draws only the shadow inside a hole, on top of everything that is already visible through the hole.</summary>
    /// <inheritdoc cref="Hole"/>
    public void HoleShadow(float depth, SKPath shape, SKColor? shadowColor = null)
    {
        canvas.Save();
        canvas.ClipPath(shape, antialias: true);
        SKRect r = shape.Bounds;
        ShadowInColor(depth, shadowColor ?? Ink, Box(r.Left - 40, r.Top - 40, r.Width + 80, r.Height + 80).Less(shape));
        canvas.Restore();
    }

    /// <summary>
    /// Draws a line of text with its baseline at <paramref name="y"/>, and returns its width. Shrinks the font if the text is wider than
    /// <paramref name="maxWidth"/>.
    /// </summary>
    public float Text(
        string text, float x, float y, float size, SKColor color, SKTextAlign align = SKTextAlign.Left, bool heavy = true,
        float maxWidth = float.MaxValue)
    {
        var line = Letters.GetLayout(text, Letters.FitSize(text, size, maxWidth, heavy), heavy);
        line.Draw(canvas, x - line.Width * (int)align / 2, y - line.Lines[0].Baseline, color);
        return line.Width;
    }

    public void Outline(SKColor color, float width, SKPath shape)
    {
        if (width <= 0) return;                             // Skia would draw a line that is one pixel wide
        SetPen(color, width, SKStrokeJoin.Round, SKStrokeCap.Butt);
        canvas.DrawPath(shape, paint);
        paint.IsStroke = false;
    }

    public void Line(SKPoint a, SKPoint b, float width, SKColor color)
    {
        SetPen(color, width, SKStrokeJoin.Round, SKStrokeCap.Round);
        canvas.DrawLine(a, b, paint);
        paint.IsStroke = false;
    }

    /// <summary>Draws a polyline with sharp corners.</summary>
    public void Zigzag(SKColor color, float width, params SKPoint[] points)
    {
        using var b = new SKPathBuilder();
        b.AddPoly(points, false);
        SetPen(color, width, SKStrokeJoin.Miter, SKStrokeCap.Butt);
        canvas.DrawPath(b.Done(), paint);
        paint.IsStroke = false;
    }

    /// <summary>Draws an arc that starts at the top and runs clockwise.</summary>
    /// <param name="at">Centre of the arc.</param>
    /// <param name="radius">Radius of the arc.</param>
    /// <param name="width">Thickness of the line.</param>
    /// <param name="fraction">Fraction of a full circle. Negative values run anticlockwise.</param>
    /// <param name="color">Colour of the line.</param>
    public void Arc(SKPoint at, float radius, float width, float fraction, SKColor color)
    {
        SetPen(color, width, SKStrokeJoin.Round, SKStrokeCap.Round);
        canvas.DrawArc(new(at.X - radius, at.Y - radius, at.X + radius, at.Y + radius), -90, 360 * fraction, false, paint);
        paint.IsStroke = false;
    }

    /// <summary>Prepares the paint for drawing lines. Set <see cref="SKPaint.IsStroke"/> back to false afterwards.</summary>
    private void SetPen(SKColor color, float width, SKStrokeJoin join, SKStrokeCap cap)
    {
        paint.IsStroke = true;
        paint.Color = color;
        paint.StrokeWidth = width;
        paint.StrokeJoin = join;
        paint.StrokeCap = cap;
    }

    /// <summary>Draws a soft, round glow. Use this only for round light sources, such as fires, sparks and fireflies.</summary>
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

    /// <summary>Draws an image on a curved surface, such as a flag in the wind.</summary>
    /// <param name="picture">Image to draw.</param>
    /// <param name="mirrored">
    /// Whether to mirror the image. Pass true if <paramref name="toCanvas"/> mirrors the surface, to keep the image readable.
    /// </param>
    /// <param name="toCanvas">Converts a point on the surface, from (0, 0) to (1, 1), into a point on the canvas.</param>
    public void Mesh(SKImage picture, bool mirrored, Func<SKPoint, SKPoint> toCanvas)
    {
        const int n = MeshCells;
        var canvasPoints = new SKPoint[(n + 1) * (n + 1)];
        var imagePoints = new SKPoint[canvasPoints.Length];
        for (int i = 0; i < canvasPoints.Length; i++)
        {
            float x = i % (n + 1) / (float)n;
            float y = i / (n + 1) / (float)n;
            canvasPoints[i] = toCanvas(new(x, y));
            imagePoints[i] = new((mirrored ? 1 - x : x) * picture.Width, y * picture.Height);
        }

        using var shader = picture.ToShader(
            SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var mesh = SKVertices.CreateCopy(SKVertexMode.Triangles, canvasPoints, imagePoints, null, meshCorners);
        paint.Color = SKColors.Black;
        paint.Shader = shader;
        canvas.DrawVertices(mesh, SKBlendMode.Dst, paint);
        paint.Shader = null;
    }

    /// <summary>Returns the vertex indices of a mesh: two triangles for each cell.</summary>
    private static IEnumerable<ushort> MeshCorners()
    {
        const int row = MeshCells + 1;
        for (int y = 0; y < MeshCells; y++)
            for (int x = 0; x < MeshCells; x++)
                foreach (int corner in new[] { 0, 1, row, 1, row + 1, row })
                    yield return (ushort)(y * row + x + corner);
    }

    /// <summary>Adds paper grain to everything drawn so far. Transparent areas stay transparent.</summary>
    public void Grain()
    {
        paint.Color = SKColors.Black;
        paint.Shader = grainShader;
        paint.BlendMode = SKBlendMode.SrcATop;
        canvas.DrawPaint(paint);
        paint.Shader = null;
        paint.BlendMode = SKBlendMode.SrcOver;
    }

    /// <summary>Creates a seamlessly repeating texture of light and dark specks.</summary>
    /// <param name="size">Width and height of the texture, in pixels.</param>
    /// <param name="strength">Contrast of the specks.</param>
    private static SKShader CreateGrainShader(int size, float strength)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size));
        using var noise = SKShader.CreatePerlinNoiseFractalNoise(0.35f, 0.7f, 3, 7, new SKPointI(size, size));
        foreach (int light in new[] { 0, 1 })               // 0 for dark specks, 1 for light ones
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
        if (ownsOutlines)
            PathArena.Free();
    }
}
