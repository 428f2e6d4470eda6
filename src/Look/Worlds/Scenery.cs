using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Base class for a world's scenery: sky, land, platforms and moving objects, all made of paper sheets. To add a world, derive a class and
/// define its nine tones in <see cref="PaperWorld"/>.
/// </summary>
public abstract class Scenery
{
    /// <summary>
    /// Number of <see cref="SkySheets"/> drawn behind the land. The remaining ones form the layer <see cref="Depth.OuterSky"/>, in front of
    /// the landmark.
    /// </summary>
    public const int InnerSheets = 3;

    /// <summary>Distance between a paper sheet of the sky and its shadow, in canvas units.</summary>
    internal const float SkyShadow = 14;

    /// <summary>How far the land extends beyond each side of the canvas, in canvas units. Some views show more than the canvas.</summary>
    private const float SideMargin = 900;

    /// <summary>Maximum horizontal stretch factor for the openings in the paper sky, used in wide windows.</summary>
    private const float MaxStretch = 1.5f;

    /// <summary>
    /// Paper sheets of the overgrowth, which closes in from the screen edges. The sheet that reaches furthest inwards comes first.
    /// </summary>
    private static readonly SkySheet[] overgrowthSheets =
        [new(3.2f, 960, 96, 420, 1000, 400), new(4.2f, 960, 52, 520, 1010, 380), new(5.2f, 960, 14, 620, 1020, 340)];

    private SKPath[]? openings, overgrowth;

    public abstract WeatherParameters Weather { get; }

    /// <summary>Paper sheets that form the sky, from the innermost, around the lamp, to the outermost.</summary>
    public virtual SkySheet[] SkySheets => SkySheet.Default;
    public virtual float LampRadius => 128;

    /// <summary>Small clouds that drift across the sky. Worlds below a roof of leaves or moss have none.</summary>
    public virtual IReadOnlyList<Cloud> Clouds => [];

    /// <summary>
    /// Number of <see cref="SkySheets"/> behind the <see cref="Clouds"/>. The clouds come out from behind the next sheet and disappear
    /// behind it again.
    /// </summary>
    protected virtual int SheetsBehindClouds => 2;

    /// <summary>
    /// y coordinate of the water surface where birds dive, in canvas units. By default, they dive below the bottom edge of the canvas.
    /// </summary>
    public virtual float WaterSurface => Style.H;

    /// <summary>Cached outlines of the openings in the <see cref="SkySheets"/>, in the same order.</summary>
    private SKPath[] Openings => openings ??= PathArena.Keep(() => SkySheets.Select(CutOpening).ToArray());

    /// <summary>Returns the outline and corner radius of the opening in a sheet of the paper sky.</summary>
    /// <param name="s">The sky sheet.</param>
    /// <param name="random">Returns a random number between its two arguments.</param>
    public abstract (SKPoint[] Points, float Round) GetOpeningOutline(SkySheet s, Func<float, float, float> random);

    /// <summary>
    /// Returns the outline of the opening in one of the <see cref="SkySheets"/>, without the stretching for wide windows.
    /// </summary>
    /// <param name="sheet">Index of the sky sheet.</param>
    public SKPath GetOpening(int sheet) => Openings[sheet];

    /// <summary>
    /// Returns the outline and corner radius of a paper sheet's right edge, cut in the style of this world. The points run from top to
    /// bottom, with x between -1 and 1.
    /// </summary>
    /// <param name="height">Height of the sheet, in canvas units.</param>
    /// <param name="random">Returns a random number between its two arguments.</param>
    public virtual (SKPoint[] Points, float Round) GetEdgeOutline(float height, Func<float, float, float> random) =>
        (GetCurvedEdge(height, () => random(70, 190), 1, _ => random(-1, 1)), 0);

    /// <summary>Returns the paper sheets that form the land, from back to front.</summary>
    public abstract IEnumerable<Sheet> GetLand();

    /// <summary>Draws the platform that an archer stands on.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="top">Centre of the platform's upper edge.</param>
    /// <param name="inward">Direction towards the opponent: 1 for right, -1 for left.</param>
    public abstract void DrawPlatform(Paper p, SKPoint top, int inward);

    /// <summary>Draws a small particle that is typical of this world, such as a leaf or an ember.</summary>
    public abstract void DrawParticle(Paper p, SKPoint at, float size, float turn);

    /// <summary>
    /// Draws a weather particle, by default with <see cref="DrawParticle"/>. Particles that point in their flight direction must point down
    /// at 0 degrees.
    /// </summary>
    public virtual void DrawWeatherParticle(Paper p, SKPoint at, float size, float turn) => DrawParticle(p, at, size, turn);

    /// <summary>
    /// Draws a splash at the canvas origin, for an object that has fallen out of the level. Pointed paper sheets shoot up, and particles
    /// fly out.
    /// </summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="progress">Progress of the splash, from 0 to 1.</param>
    public void DrawSplash(Paper p, float progress) => DrawSplash(p, progress, GetSplashSheets(p.World), DrawSplashParticle);

    protected static void DrawSplash(
        Paper p, float progress, (SKColor Color, float Size)[] sheets, Action<Paper, SKPoint, float, float> drawParticle)
    {
        float up = MathF.Sin(MathF.PI * MathF.Sqrt(progress)); // rises quickly and sinks slowly
        foreach (var (color, size) in sheets)
            for (int i = -2; i <= 2; i++)
                p.Fill(color, Thorn(P(i * 30 * size, 12), 52 * size, (128 - 26 * MathF.Abs(i)) * size * up + 12, i * 22 * up));
        for (int i = 0; i < 9; i++)
        {
            float aside = (i - 4) * 62, rise = -430 + MathF.Abs(i - 4) * 40 - i % 3 * 60;
            var at = P(aside * progress, rise * progress + 560 * progress * progress);
            drawParticle(p, at, 9 + i % 3 * 3, MathF.Atan2(rise + 1120 * progress, aside) * 180 / MathF.PI);
        }
    }

    /// <summary>
    /// Draws a splash at the canvas origin, for a bird that dives into the water or comes out. By default, this is the same as
    /// <see cref="DrawSplash(Paper, float)"/>.
    /// </summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="progress">Progress of the splash, from 0 to 1.</param>
    public virtual void DrawDiveSplash(Paper p, float progress) => DrawSplash(p, progress);

    /// <summary>Returns the colours and relative sizes of the pointed paper sheets that form a splash, from back to front.</summary>
    protected virtual (SKColor Color, float Size)[] GetSplashSheets(PaperWorld world) => [(world.Tone(6.4f), 1), (world.Tone(4.6f), 0.6f)];

    /// <summary>
    /// Draws a particle that flies out of a splash, by default with <see cref="DrawParticle"/>. <paramref name="turn"/> is the flight
    /// direction in degrees, clockwise from the right.
    /// </summary>
    protected virtual void DrawSplashParticle(Paper p, SKPoint at, float size, float turn) => DrawParticle(p, at, size, turn);

    /// <summary>Draws the moving objects behind a scenery layer, such as smoke.</summary>
    public virtual void DrawBehind(Paper p, SceneryState m, Depth layer)
    {
    }

    /// <summary>Draws the moving objects in front of a scenery layer, such as birds.</summary>
    public virtual void DrawInFront(Paper p, SceneryState m, Depth layer)
    {
    }

    /// <summary>
    /// Maps the tone of a sky sheet, from 0 (lightest) to 8 (darkest), to the tone it is drawn in. Override this to make the sky lighter or
    /// darker.
    /// </summary>
    protected virtual float AdjustTone(float tone) => tone;

    /// <summary>Draws details on one of the paper layers that make up the sky, such as stars, or leaf veins in the jungle.</summary>
    protected virtual void DrawSkyDetails(Paper p, int sheet, SKPath hole)
    {
    }

    /// <summary>Draws details on a cloud, such as a cutting line in the training arena.</summary>
    protected virtual void DrawCloudDetails(Paper p, float tone, SKPath cloud)
    {
    }

    /// <summary>Draws a world's scenery without the platforms and the brambles in the foreground.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="m">Time, wind and headshot reaction to show.</param>
    /// <param name="drawVisitors">Called after each layer to draw other objects in front of it.</param>
    public static void DrawWorld(Paper p, SceneryState m, Action<Depth>? drawVisitors = null)
    {
        foreach (Depth layer in Enum.GetValues<Depth>())
        {
            p.World.Scenery.DrawBehind(p, m, layer);
            DrawLayer(p, layer, m.Time);
            p.World.Scenery.DrawInFront(p, m, layer);
            drawVisitors?.Invoke(layer);
        }
    }

    /// <summary>Draws the static parts of a scenery layer. This is slow, so cache the result as an image.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="layer">The layer to draw.</param>
    /// <param name="cloudTime">Time in seconds that determines where the clouds are, or null to leave them out.</param>
    public static void DrawLayer(Paper p, Depth layer, float? cloudTime = null)
    {
        Scenery s = p.World.Scenery;
        if (layer == Depth.Sky)
        {
            DrawBehindClouds(p);
            if (cloudTime is { } time)
                foreach (Cloud cloud in s.Clouds)
                    DrawCloud(p, cloud, time);
            DrawInFrontOfClouds(p);
        }
        else if (layer == Depth.OuterSky)
            DrawOpening(p, InnerSheets, s.SkySheets.Length);
        else
            foreach (Sheet sheet in s.GetLand().Where(sheet => sheet.Depth == layer))
                DrawSheet(p, sheet);
    }

    /// <summary>Draws the part of the layer <see cref="Depth.Sky"/> that lies behind the clouds.</summary>
    public static void DrawBehindClouds(Paper p)
    {
        DrawLamp(p);
        DrawOpening(p, 0, p.World.Scenery.SheetsBehindClouds, isCovered: true);
    }

    /// <summary>Draws the part of the layer <see cref="Depth.Sky"/> that the clouds disappear behind.</summary>
    public static void DrawInFrontOfClouds(Paper p) => DrawOpening(p, p.World.Scenery.SheetsBehindClouds, InnerSheets);

    /// <summary>
    /// Draws a cloud at its position at the given time in seconds. Its tone lies between those of the sky sheets behind and in front of it.
    /// </summary>
    public static void DrawCloud(Paper p, Cloud cloud, float time)
    {
        Scenery s = p.World.Scenery;
        float GetTone(int sheet) => s.AdjustTone(s.SkySheets[sheet].Tone);
        float tone = (GetTone(s.SheetsBehindClouds - 1) + GetTone(s.SheetsBehindClouds)) / 2;
        SKPoint at = cloud.GetPosition(time);
        float lampX = p.World.Lamp.X;

        p.Canvas.Save();
        p.Canvas.Translate(lampX + (at.X - lampX) * GetStretch(p), at.Y); // stays in the same place between the stretched openings
        p.Shadow(SkyShadow, tone + 1.5f, cloud.Outline);
        p.Fill(p.World.Tone(tone), cloud.Outline);
        s.DrawCloudDetails(p, tone, cloud.Outline);
        DrawSkyEdge(p, tone, cloud.Outline);
        p.Canvas.Restore();
    }

    /// <summary>Draws the whole sky: the lamp that lights the scene, and the paper sheets around it.</summary>
    public static void DrawSky(Paper p)
    {
        DrawLamp(p);
        DrawOpening(p, 0, p.World.Scenery.SkySheets.Length);
    }

    private static void DrawLamp(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(0.6f));
        p.Fill(p.World.Tone(0), Disc(p.World.Lamp, p.World.Scenery.LampRadius));
    }

    /// <summary>Draws the sky sheets from index <paramref name="from"/> up to, but not including, <paramref name="until"/>.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="from">Index of the first sheet.</param>
    /// <param name="until">Index after the last sheet.</param>
    /// <param name="isCovered">Whether another sheet will cover the last one, so that only the part in its opening is needed.</param>
    private static void DrawOpening(Paper p, int from, int until, bool isCovered = false)
    {
        Scenery s = p.World.Scenery;
        for (int i = from; i < until; i++)
        {
            p.Canvas.Save();
            StretchOpenings(p, p.World.Lamp.X);
            if (i + 1 < until || isCovered)
                p.Canvas.ClipRect(s.Openings[i + 1].Bounds); // the next sheet covers the rest
            DrawOpening(p, s.AdjustTone(s.SkySheets[i].Tone), s.Openings[i]);
            s.DrawSkyDetails(p, i, s.Openings[i]);
            p.Canvas.Restore();
        }
    }

    /// <summary>Draws a page background with dark paper sheets around the edges, cut in the style of the world.</summary>
    public static void DrawEdges(Paper p)
    {
        SkySheet[] sheets = [new(5.7f, 960, 250, 500, 900, 300), new(6.3f, 960, 180, 700, 1000, 300), new(6.9f, 960, 100, 860, 1100, 250)];
        p.Canvas.Clear(p.World.Tone(5.2f));
        p.Canvas.Save();
        StretchOpenings(p, Style.W / 2);
        for (int i = 0; i < sheets.Length; i++)
            DrawOpening(p, sheets[i].Tone, p.World.Scenery.CutOpening(sheets[i], i));
        p.Canvas.Restore();
        p.Grain();
    }

    /// <summary>Draws swaying paper sheets that grow in from the screen edges. They leave the archers and health bars visible.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="e">Element that provides the colours, such as poison.</param>
    /// <param name="progress">How far the sheets have grown, from 0 to 1.</param>
    /// <param name="time">Time in seconds, used for the swaying.</param>
    public static void DrawOvergrowth(Paper p, Element e, float progress, float time)
    {
        Scenery s = p.World.Scenery;
        s.overgrowth ??= PathArena.Keep(() =>
            overgrowthSheets.Select((sheet, i) => Box(-Style.W, -Style.H, Style.W * 3, Style.H * 3).Less(s.CutOpening(sheet, i + 20))).ToArray());
        SKColor[] colors = [e.Middle.WithAlpha(120), e.Outer.WithAlpha(190), Style.Mix(e.Outer, p.Ink, 0.4f)];
        for (int i = 0; i < colors.Length; i++)
        {
            float open = 1.3f - 0.3f * progress + 0.008f * MathF.Sin(time * 1.1f + i * 2.1f);
            p.Canvas.Save();
            p.Canvas.Scale(open, open, Style.W / 2, Style.H * 0.6f);
            p.Fill(colors[i], s.overgrowth[i]);
            p.Canvas.Restore();
        }
    }

    /// <summary>Generates the outline of a sky sheet's opening. The same seed always gives the same shape.</summary>
    private SKPath CutOpening(SkySheet sheet, int seed)
    {
        var random = new Random(seed * 11 + 5);
        var (points, round) = GetOpeningOutline(sheet, (a, b) => Lerp(a, b, (float)random.NextDouble()));
        return LongestContour(Poly(round, points));
    }

    /// <summary>
    /// Widens the openings in the sky by stretching the canvas horizontally. Without this, the sides of a wide window would only show dark
    /// paper.
    /// </summary>
    /// <param name="p">Paper with the canvas to stretch.</param>
    /// <param name="centerX">x coordinate that stays in place.</param>
    protected static void StretchOpenings(Paper p, float centerX) => p.Canvas.Scale(GetStretch(p), 1, centerX, 0);

    /// <summary>Returns the horizontal stretch factor for the openings in the sky, which is greater than 1 in wide windows.</summary>
    protected static float GetStretch(Paper p) => Math.Clamp(p.Width / Style.W, 1, MaxStretch);

    /// <summary>Draws a sheet of paper with a hole. The sheet covers the whole screen at any aspect ratio.</summary>
    protected static void DrawOpening(Paper p, float tone, SKPath hole)
    {
        PaperWorld w = p.World;
        var sheet = Box(-Style.W, -Style.H, Style.W * 3, Style.H * 3).Less(hole);
        p.Canvas.Save();
        p.Canvas.ClipRect(hole.Bounds);                     // blurring is slow, and the sheet covers the rest of its shadow
        p.Shadow(SkyShadow, tone + 1.5f, sheet);
        p.Canvas.Restore();
        p.FillLit(w.Tone(tone - 0.15f), w.Tone(tone + 0.2f), sheet);
        DrawSkyEdge(p, tone, hole);
    }

    /// <summary>Draws the lit edge of a sheet in the sky.</summary>
    private static void DrawSkyEdge(Paper p, float tone, SKPath edge) => p.Outline(p.World.Tone(tone - 0.9f), 2.5f, edge);

    /// <summary>Draws a complete arena with platforms at the given positions.</summary>
    public static void DrawArena(Paper p, SceneryState m, SKPoint left, SKPoint right)
    {
        DrawWorld(p, m);
        DrawForeground(p, left, right);
        p.Grain();
    }

    /// <summary>Draws both platforms and the brambles in front of them.</summary>
    public static void DrawForeground(Paper p, SKPoint left, SKPoint right)
    {
        p.World.Scenery.DrawPlatform(p, left, 1);
        p.World.Scenery.DrawPlatform(p, right, -1);
        DrawSheet(p, GetBrambles());
    }

    /// <summary>Draws a paper sheet of the land with its shadow, lit sides and windows.</summary>
    public static void DrawSheet(Paper p, Sheet s)
    {
        PaperWorld w = p.World;
        p.Shadow(10, s.Tone + 1, s.Shapes);
        p.Cut(w.Tone(s.Tone), w.Tone(s.Tone - 1.2f), P(0, -1), 2.5f, s.Shapes);
        p.Fill(w.Tone(s.Tone - 0.5f), s.LitSides);
        p.Fill(w.Tone(0.4f), s.Windows);
        foreach (SKPath hole in s.DarkHoles)
            p.Hole(w.Tone(s.Tone + 1.7f), 6, hole, w.Tone(s.Tone + 3));
    }

    /// <summary>
    /// Returns points along the rim of a sky sheet's opening, clockwise from the bottom left. <paramref name="step"/> returns the distance
    /// to the next point.
    /// </summary>
    protected static List<SKPoint> GetRimPoints(SkySheet s, Func<float> step)
    {
        var rim = new List<SKPoint>();
        SKPoint last = P(s.X - s.HalfWidth, 940);
        float distanceLeft = 0;
        for (float x = s.X - s.HalfWidth; x <= s.X + s.HalfWidth; x += 0.5f)
        {
            SKPoint at = P(x, s.GetEdgeY(x));
            distanceLeft -= (at - last).Length;
            last = at;
            if (distanceLeft > 0)
                continue;
            rim.Add(at);
            distanceLeft = step();
        }
        return rim;
    }

    /// <summary>
    /// Returns the points of a vertical edge with finger shapes that alternately point left and right. <paramref name="size"/> returns the
    /// height of the next finger.
    /// </summary>
    protected static SKPoint[] GetFingerEdge(float height, Func<float> size, Func<float, float, float> random)
    {
        var line = new List<SKPoint>();
        float high, side = 1;
        for (float y = 0; y < height; y += high)
        {
            (high, side) = (size(), -side);
            float x = side * random(0.2f, 1);
            line.AddRange([P(x, y), P(x, y + high)]);
        }
        return [.. line];
    }

    /// <summary>Returns the points of a vertical edge made of curves.</summary>
    /// <param name="height">Total height of the edge.</param>
    /// <param name="size">Returns the height of the next curve.</param>
    /// <param name="points">Number of points in each curve.</param>
    /// <param name="reach">Returns the x coordinate at a fraction of a curve, from 0 (top) to 1 (bottom).</param>
    protected static SKPoint[] GetCurvedEdge(float height, Func<float> size, int points, Func<float, float> reach)
    {
        var line = new List<SKPoint>();
        float high;
        for (float y = 0; y < height; y += high)
        {
            high = size();
            for (int i = 0; i < points; i++) line.Add(P(reach(i / (float)points), y + high * i / points));
        }
        return [.. line];
    }

    /// <summary>Returns the ground below a smooth curve through the given points.</summary>
    public static SKPath Hill(params SKPoint[] top) => Ground([.. Smooth(top, 16)]);

    /// <summary>
    /// Returns the ground below a line with sharp corners. Ground that ends within the canvas gets wider towards the bottom.
    /// </summary>
    protected static SKPath Ground(params SKPoint[] top)
    {
        SKPoint[] line = ExtendLine(top);
        return Poly(0, [.. line, P(line[^1].X + SideMargin, Style.H * 2), P(line[0].X - SideMargin, Style.H * 2)]);
    }

    /// <summary>
    /// Extends a line beyond each side of the canvas that it reaches, by mirroring it there. The points must run from left to right.
    /// </summary>
    protected static SKPoint[] ExtendLine(SKPoint[] line)
    {
        SKPoint first = line[0], last = line[^1];
        SKPoint[] left = first.X < 0
            ? [.. line.Skip(1).TakeWhile(p => p.X < first.X + SideMargin).Select(p => P(2 * first.X - p.X, p.Y)).Reverse()]
            : [];
        SKPoint[] right = last.X > Style.W
            ? [.. line.SkipLast(1).Reverse().TakeWhile(p => p.X > last.X - SideMargin).Select(p => P(2 * last.X - p.X, p.Y))]
            : [];
        if (first.X < 0)
            left = [P(first.X - SideMargin, left.FirstOrDefault(first).Y), .. left];
        if (last.X > Style.W)
            right = [.. right, P(last.X + SideMargin, right.LastOrDefault(last).Y)];
        return [.. left, .. line, .. right];
    }

    /// <summary>Returns the brambles at the bottom right, the frontmost sheet in every world's scenery.</summary>
    public static Sheet GetBrambles() => new(7.7f, [
        .. Bramble(30, P(1940, 930), P(2080, 890), P(2250, 950), P(2440, 900), P(2640, 980)),
        .. Bramble(24, P(1580, 1110), P(1430, 1010), P(1240, 990), P(1090, 1050), P(1010, 1010)),
        .. Bramble(30, P(1940, 930), P(1800, 985), P(1640, 965), P(1500, 1030), P(1380, 1100)),
        .. Bramble(18, P(1300, 1100), P(1210, 1040), P(1100, 1085), P(960, 1060), P(880, 1090))]);

    /// <summary>Returns a bramble: a stem with thorns on both sides.</summary>
    public static SKPath[] Bramble(float thick, params SKPoint[] line)
    {
        var pts = Smooth(line, 10);
        var parts = new List<SKPath> { Brush(line, thick, thick * 0.75f, thick * 0.12f) };
        for (int i = 4, k = 0; i < pts.Length - 3; i += 4, k++)
        {
            SKPoint d = pts[i + 1] - pts[i - 1];
            int side = k % 2 == 0 ? 1 : -1;
            float size = thick * Lerp(1.5f, 0.6f, i / (float)pts.Length),
                turn = MathF.Atan2(d.Y, d.X) * 180 / MathF.PI + (side > 0 ? 0 : 180);
            parts.Add(Moved(Thorn(default, size, size * 1.5f, size * 0.7f * side), pts[i], turn));
        }
        return [.. parts];
    }
}
