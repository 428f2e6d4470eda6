using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>The silhouettes of one world. A new world is nine tones and one of these.</summary>
public abstract class Scenery
{
    /// <summary>How many sheets of the sky lie behind the land.</summary>
    public const int InnerSheets = 3;

    /// <summary>Land goes on so far beyond the sides of the canvas: others see more of it than the usual view.</summary>
    private const float Beyond = 900;

    /// <summary>Openings become at most so much wider than they were cut.</summary>
    private const float Widest = 1.5f;

    /// <summary>What can grow over the edges of the screen, the longest first.</summary>
    private static readonly SkySheet[] growths = [new(3.2f, 960, 96, 420, 1000, 400), new(4.2f, 960, 52, 520, 1010, 380), new(5.2f, 960, 14, 620, 1020, 340)];

    private SKPath[]? openings, overgrowth;

    public abstract WeatherParameters Air { get; }
    public virtual SkySheet[] Sheets => SkySheet.All;
    public virtual float LampSize => 128;

    /// <summary>The openings of the sky, inner to outer.</summary>
    private SKPath[] Openings => openings ??= PathArena.Keep(() => Sheets.Select(CutOpening).ToArray());

    /// <summary>The outline of the opening in a sheet of sky, and how round its corners are.</summary>
    public abstract (SKPoint[] Points, float Round) Opening(SkySheet s, Func<float, float, float> random);

    /// <summary>The opening as it is cut: what is seen in it lies behind that sheet.</summary>
    public SKPath OpeningOf(int sheet) => Openings[sheet];

    /// <summary>
    /// The side of a sheet that lies upright, cut in this world's way: from its top down to <paramref name="height"/>, x from -1 to 1 as far as it sticks out; and how round
    /// its corners are.
    /// </summary>
    public virtual (SKPoint[] Points, float Round) Side(float height, Func<float, float, float> random) => (Bows(height, () => random(70, 190), 1, _ => random(-1, 1)), 0);

    /// <summary>From far to near.</summary>
    public abstract IEnumerable<Sheet> Land();

    /// <summary>What an archer stands on; <paramref name="top"/> is the middle of its upper edge.</summary>
    /// <param name="inward">1 if the duel is on its right, -1 on its left.</param>
    public abstract void Platform(Paper p, SKPoint top, int inward);

    /// <summary>One thing that the wind carries.</summary>
    public abstract void Mote(Paper p, SKPoint at, float size, float turn);

    /// <summary>One piece of the weather; as a rule the same as what the wind carries. What heads where it flies points down.</summary>
    public virtual void Flake(Paper p, SKPoint at, float size, float turn) => Mote(p, at, size, turn);

    /// <summary>
    /// Something has fallen where the nearest land ends, at the origin: paper jumps up in points, and bits of this world fly out of it.
    /// </summary>
    /// <param name="age">0 to 1.</param>
    public void Splash(Paper p, float age)
    {
        float up = MathF.Sin(MathF.PI * MathF.Sqrt(age));                   // quick to rise, slow to sink
        foreach (var (color, size) in Spray(p.World))
            for (int i = -2; i <= 2; i++)
                p.Fill(color, Thorn(P(i * 30 * size, 12), 52 * size, (128 - 26 * MathF.Abs(i)) * size * up + 12, i * 22 * up));
        for (int i = 0; i < 9; i++)
        {
            float aside = (i - 4) * 62, rise = -430 + MathF.Abs(i - 4) * 40 - i % 3 * 60;
            var at = P(aside * age, rise * age + 560 * age * age);
            Bit(p, at, 9 + i % 3 * 3, MathF.Atan2(rise + 1120 * age, aside) * 180 / MathF.PI);
        }
    }

    /// <summary>The sheets that jump up, outer ones first, and their sizes.</summary>
    protected virtual (SKColor Color, float Size)[] Spray(PaperWorld world) => [(world.Tone(6.4f), 1), (world.Tone(4.6f), 0.6f)];

    /// <summary>What flies out of them, as a rule what the wind carries.</summary>
    /// <param name="turn">Degrees, clockwise, of the way that it flies.</param>
    protected virtual void Bit(Paper p, SKPoint at, float size, float turn) => Mote(p, at, size, turn);

    /// <summary>What lives behind a layer.</summary>
    public virtual void Behind(Paper p, SceneryState m, Depth layer)
    {
    }

    /// <summary>What lives on a layer.</summary>
    public virtual void On(Paper p, SceneryState m, Depth layer)
    {
    }

    /// <summary>The tone of a sheet of sky, if the world has another one than usual.</summary>
    protected virtual float Shade(float tone) => tone;

    /// <summary>Lines and pinholes in a sheet of sky.</summary>
    protected virtual void Mark(Paper p, int sheet, SKPath hole)
    {
    }

    /// <summary>The world at one moment, without what belongs to a battle: for pages.</summary>
    /// <param name="p">The canvas.</param>
    /// <param name="m">When.</param>
    /// <param name="visit">Draws who else is there on a layer.</param>
    public static void View(Paper p, SceneryState m, Action<Depth>? visit = null)
    {
        foreach (Depth layer in Enum.GetValues<Depth>())
        {
            p.World.Scenery.Behind(p, m, layer);
            Layer(p, layer);
            p.World.Scenery.On(p, m, layer);
            visit?.Invoke(layer);
        }
    }

    /// <summary>What never moves of a layer: to be kept as a picture.</summary>
    public static void Layer(Paper p, Depth layer)
    {
        Scenery s = p.World.Scenery;
        if (layer == Depth.Sky)
            Lamp(p);
        if (layer == Depth.Sky)
            Open(p, 0, InnerSheets);
        else if (layer == Depth.Clouds)
            Open(p, InnerSheets, s.Sheets.Length);
        else
            foreach (Sheet sheet in s.Land().Where(sheet => sheet.Depth == layer))
                Lay(p, sheet);
    }

    /// <summary>The lamp and all sheets of sky round it.</summary>
    public static void Sky(Paper p)
    {
        Lamp(p);
        Open(p, 0, p.World.Scenery.Sheets.Length);
    }

    private static void Lamp(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(0.6f));
        p.Fill(p.World.Tone(0), Disc(p.World.Lamp, p.World.Scenery.LampSize));
    }

    private static void Open(Paper p, int from, int until)
    {
        Scenery s = p.World.Scenery;
        for (int i = from; i < until; i++)
        {
            p.Canvas.Save();
            Widen(p, p.World.Lamp.X);
            if (i + 1 < until)
                p.Canvas.ClipRect(s.Openings[i + 1].Bounds);    // the next sheet covers the rest
            Open(p, s.Shade(s.Sheets[i].Tone), s.Openings[i]);
            s.Mark(p, i, s.Openings[i]);
            p.Canvas.Restore();
        }
    }

    /// <summary>Only the outer sheets, in the world's way to cut: what lies behind a page.</summary>
    public static void Edges(Paper p)
    {
        SkySheet[] sheets = [new(5.7f, 960, 250, 500, 900, 300), new(6.3f, 960, 180, 700, 1000, 300), new(6.9f, 960, 100, 860, 1100, 250)];
        p.Canvas.Clear(p.World.Tone(5.2f));
        p.Canvas.Save();
        Widen(p, Style.W / 2);
        for (int i = 0; i < sheets.Length; i++)
            Open(p, sheets[i].Tone, p.World.Scenery.CutOpening(sheets[i], i));
        p.Canvas.Restore();
        p.Grain();
    }

    /// <summary>Something grows in from the edges of the screen, in the world's way to cut. It leaves archers and bars free.</summary>
    /// <param name="p">A canvas of the usual size.</param>
    /// <param name="e">What grows.</param>
    /// <param name="grown">From 0 to 1.</param>
    /// <param name="time">It sways.</param>
    public static void Overgrow(Paper p, Element e, float grown, float time)
    {
        Scenery s = p.World.Scenery;
        s.overgrowth ??= PathArena.Keep(() => growths.Select((sheet, i) => Box(-Style.W, -Style.H, Style.W * 3, Style.H * 3).Less(s.CutOpening(sheet, i + 20))).ToArray());
        SKColor[] colors = [e.Mid.WithAlpha(120), e.Out.WithAlpha(190), Style.Mix(e.Out, p.Ink, 0.4f)];
        for (int i = 0; i < colors.Length; i++)
        {
            float open = 1.3f - 0.3f * grown + 0.008f * MathF.Sin(time * 1.1f + i * 2.1f);
            p.Canvas.Save();
            p.Canvas.Scale(open, open, Style.W / 2, Style.H * 0.6f);
            p.Fill(colors[i], s.overgrowth[i]);
            p.Canvas.Restore();
        }
    }

    private SKPath CutOpening(SkySheet sheet, int seed)
    {
        var random = new Random(seed * 11 + 5);
        var (points, round) = Opening(sheet, (a, b) => Lerp(a, b, (float)random.NextDouble()));
        return Longest(Poly(round, points));
    }

    /// <summary>In a wide window openings are wider too, so that the dark round them isn't all that is seen at its sides.</summary>
    /// <param name="p">Its canvas is changed.</param>
    /// <param name="middle">What stays where it is.</param>
    protected static void Widen(Paper p, float middle) => p.Canvas.Scale(StretchIn(p), 1, middle, 0);

    /// <summary>How much wider openings are than they were cut.</summary>
    protected static float StretchIn(Paper p) => Math.Clamp(p.Width / Style.W, 1, Widest);

    /// <summary>A sheet over the whole screen, whatever its shape, with a hole in it.</summary>
    protected static void Open(Paper p, float tone, SKPath hole)
    {
        PaperWorld w = p.World;
        var sheet = Box(-Style.W, -Style.H, Style.W * 3, Style.H * 3).Less(hole);
        p.Canvas.Save();
        p.Canvas.ClipRect(hole.Bounds);                     // the sheet itself covers the rest of its shadow, and blurs take long
        p.Shadow(14, tone + 1.5f, sheet);
        p.Canvas.Restore();
        p.Lit(w.Tone(tone - 0.15f), w.Tone(tone + 0.2f), sheet);
        p.Outline(w.Tone(tone - 0.9f), 2.5f, hole);
    }

    /// <summary>The world at one moment, with places for two archers.</summary>
    public static void Arena(Paper p, SceneryState m, SKPoint left, SKPoint right)
    {
        View(p, m);
        Front(p, left, right);
        p.Grain();
    }

    /// <summary>Both platforms, and the brambles before them.</summary>
    public static void Front(Paper p, SKPoint left, SKPoint right)
    {
        p.World.Scenery.Platform(p, left, 1);
        p.World.Scenery.Platform(p, right, -1);
        Lay(p, Near());
    }

    /// <summary>Lays one sheet on what is there.</summary>
    public static void Lay(Paper p, Sheet s)
    {
        PaperWorld w = p.World;
        p.Shadow(10, s.Tone + 1, s.Shapes);
        p.Cut(w.Tone(s.Tone), w.Tone(s.Tone - 1.2f), P(0, -1), 2.5f, s.Shapes);
        p.Fill(w.Tone(s.Tone - 0.5f), s.Lit);
        p.Fill(w.Tone(0.4f), s.Windows);
    }

    /// <summary>
    /// Places along the rim of an opening, from its left foot over the top to its right foot, each as far from the last as
    /// <paramref name="step"/> says.
    /// </summary>
    protected static List<SKPoint> Rim(SkySheet s, Func<float> step)
    {
        var rim = new List<SKPoint>();
        SKPoint last = P(s.X - s.Wide, 940);
        float left = 0;
        for (float x = s.X - s.Wide; x <= s.X + s.Wide; x += 0.5f)
        {
            SKPoint at = P(x, s.TopAt(x));
            left -= (at - last).Length;
            last = at;
            if (left > 0)
                continue;
            rim.Add(at);
            left = step();
        }
        return rim;
    }

    /// <summary>A line downwards with long and short fingers in turn.</summary>
    protected static SKPoint[] Fingers(float height, Func<float> size, Func<float, float, float> random)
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

    /// <summary>A line downwards in bows, each as high as <paramref name="size"/> says.</summary>
    /// <param name="points">Of each bow.</param>
    /// <param name="reach">How far it sticks out, by the part of the bow.</param>
    protected static SKPoint[] Bows(float height, Func<float> size, int points, Func<float, float> reach)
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

    /// <summary>The ground below a soft line.</summary>
    public static SKPath Hill(params SKPoint[] top) => Ground([.. Smooth(top, 16)]);

    /// <summary>The ground below a hard line. An island gets wider on its way down.</summary>
    protected static SKPath Ground(params SKPoint[] top)
    {
        SKPoint[] line = Continued(top);
        return Poly(0, [.. line, P(line[^1].X + Beyond, Style.H * 2), P(line[0].X - Beyond, Style.H * 2)]);
    }

    /// <summary>A line from left to right that reaches a side of the canvas goes on beyond it, as in a mirror.</summary>
    protected static SKPoint[] Continued(SKPoint[] line)
    {
        SKPoint first = line[0], last = line[^1];
        SKPoint[] left = first.X < 0 ? [.. line.Skip(1).TakeWhile(p => p.X < first.X + Beyond).Select(p => P(2 * first.X - p.X, p.Y)).Reverse()] : [],
            right = last.X > Style.W ? [.. line.SkipLast(1).Reverse().TakeWhile(p => p.X > last.X - Beyond).Select(p => P(2 * last.X - p.X, p.Y))] : [];
        if (first.X < 0)
            left = [P(first.X - Beyond, left.FirstOrDefault(first).Y), .. left];
        if (last.X > Style.W)
            right = [.. right, P(last.X + Beyond, right.LastOrDefault(last).Y)];
        return [.. left, .. line, .. right];
    }

    /// <summary>The nearest sheet of every world: brambles, the mark of this game.</summary>
    public static Sheet Near() => new(7.7f, [
        .. Bramble(30, P(1940, 930), P(2080, 890), P(2250, 950), P(2440, 900), P(2640, 980)),
        .. Bramble(24, P(1580, 1110), P(1430, 1010), P(1240, 990), P(1090, 1050), P(1010, 1010)),
        .. Bramble(30, P(1940, 930), P(1800, 985), P(1640, 965), P(1500, 1030), P(1380, 1100)),
        .. Bramble(18, P(1300, 1100), P(1210, 1040), P(1100, 1085), P(960, 1060), P(880, 1090))]);

    /// <summary>A stem with thorns on both sides.</summary>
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
