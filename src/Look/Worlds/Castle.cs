/*
 * Builds the paper shapes of one arena and draws its moving parts on top. The table of towers is
 * the shared source: GetLand turns it into walls, lit sides and windows, and Roofs reads it again
 * to put pennants and fireworks on the roof tips. DrawInFront picks geese or roofs by layer, and
 * their motion follows from the SceneryState alone, so no animation state is kept here. The
 * dungeon members fix the place and scale of the barred window that GetLand cuts into the
 * gatehouse.
 */
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Scenery of the castle arena: a castle with pointed roofs, a viaduct, and mist in the shape of long fingers.</summary>
internal sealed class Castle : Scenery
{
    /// <summary>
    /// Walks down each side of the opening in rows of random height, two points per row. Even rows
    /// reach up to 40 units inwards as mist fingers, odd rows retreat outwards as the gaps between
    /// them. s.Top must be below 900, because the last point of each side is taken from its rows.
    /// </summary>
    public override (SKPoint[], float) GetOpeningOutline(SkySheet s, Func<float, float, float> random)
    {
        var outline = new List<SKPoint>();
        float thick = 20 + s.Tone * 4;
        foreach (int side in new[] { 1, -1 })
        {
            var edge = new List<SKPoint>();
            float high, wider = random(0.8f, 1.2f);
            int k = 0;
            for (float y = s.Top; y < 900; y += high, k++)
            {
                high = thick * random(0.8f, 1.5f);
                float x = s.GetHalfWidth(y + high / 2), step = x - s.GetHalfWidth(y - high / 2);
                // The random widening is full at the top and fades out over 150 units: 75 units
                // down, a factor of 1.2 has become 1.1.
                x = x * Lerp(wider, 1, Math.Clamp((y - s.Top) / 150, 0, 1))
                    + (k % 2 == 0 ? -random(0, 40) : MathF.Min(step / 2, 130) + random(50, 150));
                float end = side > 0 ? Style.W - s.X : s.X;  // a mist finger that would show less than 70 units is moved off screen
                if (MathF.Abs(x - end) < 70)
                    x = end + 70;
                edge.Add(P(s.X + side * x, y));
                edge.Add(P(s.X + side * x, y + high));
            }
            // Extends the last row straight down to y 1300.
            edge.Add(P(edge[^1].X, 1300));
            // The right side runs downwards, so the left one must run upwards to join it in a
            // single ring that doesn't cross itself.
            if (side < 0)
                edge.Reverse();
            outline.AddRange(edge);
        }
        return ([.. outline], 40);
    }

    /// <summary>
    /// The values also select details: a Roof above 90 gets a pennant (four towers), a Top above
    /// the 740 line, thus a smaller y, gets a window, and X decides which side is lit.
    /// </summary>
    private static readonly (float X, float Wide, float Top, float Roof)[] Towers =

    [
        (812, 26, 752, 62), (862, 50, 706, 0), (918, 28, 640, 96), (972, 62, 668, 0), (1010, 34, 580, 132), (1064, 44, 540, 186),
        (1122, 50, 690, 0), (1172, 26, 656, 92), (1226, 44, 736, 0), (1276, 22, 764, 56),
    ];

    /// <summary>Scale at which the dungeon window and the monster behind it are drawn.</summary>
    internal const float DungeonScale = 0.66f;

    /// <summary>Distance between the bars of the dungeon window, before scaling. One bar is in the centre.</summary>
    internal const float DungeonBarDistance = 22;

    /// <summary>Centre of the dungeon's windowsill.</summary>
    internal static readonly SKPoint DungeonSill = P(1044, 789);

    /// <summary>Gaps between the bars of the dungeon window, before scaling and relative to the windowsill.</summary>
    internal static readonly SKPath DungeonGaps = PathArena.Keep(() => Arch(0, 0, 82, 94).Less(
        [.. Enumerable.Range(-1, 3).Select(i => Box(i * DungeonBarDistance - 3.5f, -100, 7, 110))]));

    /// <summary>Returns the outlines of a tower with a pointed roof, or with battlements if the roof height is 0.</summary>
    private static SKPath[] Tower((float X, float Wide, float Top, float Roof) t, float bottom = 1000)
    {
        float x = t.X, w = t.Wide, top = t.Top, wide = w * 1.34f;
        // The shaft widens downwards: with Wide 50, it is 44 at the top and 56 at the bottom,
        // under a 67 wide collar.
        var shaft = Poly(0, P(x - w * 0.44f, top), P(x + w * 0.44f, top), P(x + w * 0.56f, bottom), P(x - w * 0.56f, bottom));
        if (t.Roof > 0)
            return [shaft, Box(x - wide / 2, top - 2, wide, 9, 3), Thorn(P(x, top), wide * 1.12f, t.Roof, w * -0.5f)];
        // Four battlements at steps of 0.267 end at 3 * 0.267 + 0.2, about 1, so they span the
        // collar. They reach 4 units into it, which leaves no slit.
        return [
            shaft, Box(x - wide / 2, top, wide, 14, 3),
            .. Enumerable.Range(0, 4).Select(i => Box(x - wide / 2 + i * wide * 0.267f, top - 12, wide * 0.2f, 16, 1.5f))];
    }

    /// <summary>Returns the lit parts of a tower, on the side that faces the lamp.</summary>
    private static SKPath[] GetLitSide((float X, float Wide, float Top, float Roof) t)
    {
        // Towers left of x 1100 are lit on their right side, the others on their left.
        float side = t.X < 1100 ? 1 : -1, w = t.Wide;
        var wall = Poly(
            0, P(t.X + side * w * 0.18f, t.Top + 14), P(t.X + side * w * 0.44f, t.Top + 14), P(t.X + side * w * 0.5f, 764),
            P(t.X + side * w * 0.2f, 764));
        // The lean makes up for the shifted base, so this narrow strip ends at the same x as the
        // roof tip, t.X - w / 2.
        return t.Roof > 0 ? [wall, Thorn(P(t.X + side * w * 0.44f, t.Top), w * 0.62f, t.Roof * 0.97f, w * (-0.5f - side * 0.44f))] : [wall];
    }

    public override (SKPoint[] Points, float Round) GetEdgeOutline(float height, Func<float, float, float> random) =>
        (GetFingerEdge(height, () => random(34, 76), random), 40);

    public override IReadOnlyList<Cloud> Clouds { get; } = PathArena.Keep(() => new Cloud[]
    {
        new(380, 392, Fingers(28, (-90, 130), (-170, 60), (-60, 170))),
        new(1480, 420, Fingers(26, (-60, 110), (-140, 70))),
    });

    /// <summary>
    /// Returns a cloud of long fingers, one above the other. <paramref name="ends"/> contains the x coordinates of their ends, from top to
    /// bottom.
    /// </summary>
    private static SKPath Fingers(float thick, params (float Left, float Right)[] ends) => Poly(40, [
        .. ends.SelectMany((end, i) => new[] { P(end.Right, i * thick), P(end.Right, (i + 1) * thick) }),
        .. ends.SelectMany((end, i) => new[] { P(end.Left, i * thick), P(end.Left, (i + 1) * thick) }).Reverse()]);

    /// <summary>
    /// Yields the sheets with rising first values, from 2.2 to 6.8. As an iterator, it builds the
    /// shapes anew on each enumeration.
    /// </summary>
    public override IEnumerable<Sheet> GetLand()
    {
        yield return new(2.2f, [Hill(
            P(-20, 800), P(200, 775), P(430, 720), P(640, 760), P(900, 715), P(1200, 740), P(1500, 690), P(1760, 760), P(1940, 770))]);
        yield return new(3.2f, [
            Hill(P(560, 1000), P(740, 860), P(860, 800), P(1000, 776), P(1180, 784), P(1300, 810), P(1420, 880), P(1600, 1000)),
            .. Towers.SelectMany(t => Tower(t)), Box(820, 766, 450, 200)])
        {
            LitSides = [.. Towers.SelectMany(GetLitSide)],
            Windows = [.. Towers.Where(t => t.Top < 740).Select(t => Arch(
                t.X - t.Wide * 0.06f, t.Top + 48, t.Wide * 0.2f, t.Wide * 0.2f + 16))],
        };

        SKPoint sill = DungeonSill;
        // A tower without a roof, placed relative to the sill, so it moves along with the window
        // and its lit parts.
        yield return new(3.6f, [                            // gatehouse
            .. Tower((sill.X, 86, sill.Y - 82, 0), sill.Y + 50), Box(sill.X - 56, sill.Y + 42, 112, 10, 3),
            Box(sill.X - 64, sill.Y + 50, 128, 10, 3)])
        {
            LitSides = [
                Poly(0, sill + P(31, -68), sill + P(39, -68), sill + P(47.5f, 42), sill + P(36, 42)), Box(sill.X - 33, sill.Y, 64, 6, 3)],
            DarkHoles = [Moved(DungeonGaps, SKMatrix.CreateScaleTranslation(DungeonScale, DungeonScale, sill.X, sill.Y))],
        };

        // The road sags: y is 806 at x -20 and 1940, and 826 in the middle at 960.
        static float Road(float x) => 806 + 20 * (1 - MathF.Pow((x - 960) / 980, 2));
        // Arches 82 wide at steps of 112 leave piers of 30. Each top stays 26 units below the
        // road, which is the thickness of the deck.
        var arches = Enumerable.Range(-8, 34).Select(i => 30f + i * 112).Select(x => Arch(x, 1200, 82, 1200 - Road(x) - 26)).ToArray();
        // The parapet blocks start 10 units above the road and end 20 below it, within the 26
        // units of deck, so they don't hang into the arches.
        yield return new(4.6f, [
            Hill(P(-20, Road(-20)), P(470, Road(470)), P(960, Road(960)), P(1450, Road(1450)), P(1940, Road(1940))).Less(arches),
            .. Enumerable.Range(-26, 110).Select(i => Box(-20 + i * 34, Road(i * 34) - 10, 18, 30, 2))]);
        yield return new(5.8f, [
            Hill(P(-20, 940), P(300, 930), P(620, 900), P(900, 950), P(1180, 985), P(1500, 920), P(1940, 940)),
            .. new[] { (520, 70), (556, 120), (596, 90), (640, 150), (690, 84), (1440, 110), (1484, 160), (1530, 120), (1572, 80) }.Select(
                t => Thorn(P(t.Item1, 940), t.Item2 * 0.26f + 6, t.Item2 + 16, t.Item2 * -0.12f))]);
        yield return new(6.8f, [Hill(P(-20, 1000), P(400, 1030), P(800, 1010), P(1200, 1040), P(1940, 1000))]);
    }

    public override WeatherParameters Weather => new(12, 90, 40, 460, 12, 22);

    public override void DrawInFront(Paper p, SceneryState m, Depth layer)
    {
        if (layer == Depth.Sky)
            Geese(p, m);
        if (layer == Depth.Landmark)
            Roofs(p, m);
    }

    /// <summary>Draws seven geese that cross the sky in V formation, from right to left. Each flight takes 30 seconds.</summary>
    private static void Geese(Paper p, SceneryState m)
    {
        // When progress jumps back to 0, even the rearmost geese are at x -80, so the jump happens
        // out of sight.
        float progress = m.Time / 30 % 1;
        for (int i = -3; i <= 3; i++)
        {
            // Adding i shifts the wing beat from bird to bird, so they don't flap in unison. The
            // distance from the leader, far, sets each bird back by 40 units.
            float beat = MathF.Sin(m.Time * 5 + i), far = MathF.Abs(i);
            SKPoint at = P(Lerp(2050, -200, progress) + far * 40, 470 + i * 17 + 14 * MathF.Sin(progress * 9));
            p.Fill(
                p.World.Tone(3.4f), Brush([at + P(-8, -11 * beat), at, at + P(12, -13 * beat)], 2, 6, 2),
                Brush([at + P(-17, 2), at + P(10, 0)], 2, 6));
        }
    }

    /// <summary>Draws pennants that fly in the wind on the tallest roofs. After a headshot, fireworks burst above them.</summary>
    private static void Roofs(Paper p, SceneryState m)
    {
        PaperWorld w = p.World;
        foreach (var t in Towers.Where(t => t.Roof > 90))
        {
            // Must match the lean and height that Tower gives the roof, or the pole would float
            // beside the tip.
            SKPoint top = P(t.X - t.Wide * 0.5f, t.Top - t.Roof);
            // Maps 0 at the pole to 1 at the loose end. At full wind the pennant stretches 44
            // units sideways; in a calm its end droops by 22 instead.
            SKPoint On(float along) =>
                top + P(m.Wind * 44 * along, -14 + 5 * MathF.Sin(m.Time * 6 - along * 4) + (1 - MathF.Abs(m.Wind)) * 22 * along);
            p.Fill(w.Tone(3.4f), Box(top.X - 1, top.Y - 18, 2.5f, 24), Ribbon([On(0), On(0.5f), On(1)], 10, 2, 0));
            if (m.Headshot is < 0 or > 3)
                continue;
            // Staggers the bursts by tower: x 918 starts at 0.295, so at Headshot 1.5 its second
            // burst has age 0.205. The next check drops a negative age and a third burst, leaving
            // two per roof.
            float start = t.X / 400 % 1, age = (m.Headshot - start) % 1, up = Engine.Ease.OutQuad(age);
            if (m.Headshot < start || m.Headshot - age > 2) // the last burst ends after three seconds
                continue;
            // Twelve sparks at 30 degrees fill the circle. They fly from radius 10 to 72 and
            // shrink to a sixth, but never to nothing, as age stays below 1.
            for (int i = 0; i < 12; i++)
                p.Fill(w.Tone(i % 2 == 0 ? 0.2f : 4.2f), Moved(
                    Thorn(default, 7 * (1.2f - age), 24 * (1.2f - age), 0), top + P(0, -70) + Mul(Dir(i * 30), 10 + 62 * up), 90 - i * 30));
        }
    }

    /// <summary>
    /// Draws from back to front around the centre of the top surface. An inward of 1 or -1 mirrors
    /// the light and the details.
    /// </summary>
    public override void DrawPlatform(Paper p, SKPoint top, int inward)
    {
        PaperWorld w = p.World;
        float x = top.X, y = top.Y, half = 133;
        SKPoint light = P(inward * 0.8f, -0.6f);
        SKPath[] shaft = [Poly(0, P(x - half + 34, y + 40), P(x + half - 34, y + 40), P(x + half - 18, 1200), P(x - half + 18, 1200))];
        p.Shadow(12, 7, shaft);
        p.Cut(w.Tone(6.7f), w.Tone(3.6f), light, 3, shaft);
        // A box is placed by its left edge, so the mirrored case also subtracts the width: -82
        // with width 46 covers -82 to -36, or 36 to 82 when inward is -1.
        p.Fill(w.Tone(6.35f), [
            .. new[] { (-82, 84, 46), (-30, 108, 34), (62, 84, 32), (-74, 190, 34), (24, 214, 52), (-92, 236, 40), (70, 262, 30) }.Select(
                s => Box(x + s.Item1 * inward - (inward < 0 ? s.Item3 : 0), y + s.Item2, s.Item3, 17, 5))]);
        p.Fill(w.Tone(0.8f), Arch(x + inward * 30, y + 168, 20, 62));
        // Hides the top of the shaft. The six arches start 2 units below the lower edge, so they
        // cut it open.
        p.Cut(
            w.Tone(7.1f), w.Tone(5), light, 2,
            Box(x - half + 8, y + 24, half * 2 - 16, 42, 4).Less([.. Enumerable.Range(0, 6).Select(i => Arch(
                x - half + 40 + i * (half * 2 - 80) / 5, y + 68, 26, 32))]));
        // Both battlements stand on the outer half, the first flush with the edge. Their lower 20
        // units vanish behind the slab, which must therefore come last.
        p.Cut(w.Tone(7.1f), w.Tone(3), light, 2.5f, [.. new[] { 17f, 71f }.Select(at => Box(
            x - inward * (half - at) - 17, y - 30, 34, 50, 4))]);
        p.Cut(w.Tone(7.3f), w.Tone(1), P(0, -1), 4, Box(x - half, y, half * 2, 30, 5));
    }

    public override void DrawParticle(Paper p, SKPoint at, float size, float turn)
    {
        using var b = new SKPathBuilder();
        // The leaf is built around the origin, from -size to size, so it turns about its middle.
        b.MoveTo(-size, 0);
        b.QuadTo(-size * 0.1f, -size * 1.1f, size, -size * 0.1f);
        b.QuadTo(0, -size * 0.2f, -size, 0);
        var leaf = b.Done();
        p.Fill(p.World.Tone(4.6f), Moved(leaf, at, turn));
    }
}
