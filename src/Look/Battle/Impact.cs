using SkiaSharp;
using static Kelthorn.Engine.Ease;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the effects of arrow hits. <c>progress</c> must increase linearly from 0 to 1, because the methods apply their own easing.
/// </summary>
public static class Impact
{
    /// <summary>Draws flames along the ground. The outer layers of all flames are drawn first, to keep the bright cores visible.</summary>
    public static void Flames(Paper p, IReadOnlyList<Foothold> footholds, float wind, float time)
    {
        foreach (var (color, size) in new[] { (Element.Fire.Outer, 1f), (Element.Fire.Middle, 0.66f), (Element.Fire.Inner, 0.34f) })
            for (int i = 0; i < footholds.Count; i++)
            {
                float h = footholds[i].Height * (0.82f + 0.18f * MathF.Sin(time * 11 + i * 1.9f));
                if (h >= 6)
                    p.Fill(color, Thorn(footholds[i].At, footholds[i].Width * size, h * (0.2f + 0.8f * size), wind * h * 0.4f, 0.1f));
            }
    }

    /// <summary>Draws ice spikes along the ground. The first spike in the list is in front.</summary>
    public static void Spikes(Paper p, IReadOnlyList<Foothold> footholds)
    {
        foreach (var (at, up, h, wide, lean) in footholds.Reverse())
        {
            if (h < 6)
                continue;
            SKPoint On(float x, float y) => at + Mul(P(-up.Y, up.X), x) + Mul(up, y);
            SKPoint tip = On(lean, h), right = On(wide * 0.36f + lean * 0.5f, h * 0.62f), foot = On(wide / 2, -4);
            var whole = Poly(0, On(-wide / 2, -4), On(-wide * 0.4f + lean * 0.3f, h * 0.55f), tip, right, foot);
            var lit = Poly(0, On(wide * 0.05f, -4), On(-wide * 0.1f + lean * 0.4f, h * 0.5f), tip, right, foot);
            p.Outline(Element.Ice.Outer, 5, whole);
            p.Fill(Element.Ice.Middle, whole);
            p.Fill(Element.Ice.Inner, lit);
        }
    }

    /// <summary>Draws a crackling ring that shows the range of a lightning strike.</summary>
    public static void RangeRing(Paper p, SKPoint at, float radius, float time)
    {
        const int corners = 36;
        int beat = (int)(time / 0.07f);
        var ring = Poly(0, [.. Enumerable.Range(0, corners).Select(
            i => at + Mul(Dir(i * 360f / corners), radius * (i % 2 == 0 ? 1 : 0.9f + (i * 5 + beat) % 3 * 0.02f)))]);
        p.Outline(Element.Spark.Outer, 6, ring);
        p.Outline(Element.Spark.Inner, 2.5f, ring);
    }

    /// <summary>
    /// Draws lightning that shoots out from a point, with a thicker bolt to the target if there is one. Change <paramref name="seed"/> to
    /// make the bolts flicker.
    /// </summary>
    public static void Discharge(Paper p, SKPoint at, float radius, SKPoint? target, int seed)
    {
        for (int i = 0; i < (target is null ? 5 : 3); i++)
            Trail.Bolt(p, at, at + Mul(Dir(i * 131 + seed * 47), radius * (0.7f + (seed + i) % 3 * 0.15f)), 3.5f, seed * 7 + i);
        if (target is { } struck)
            Trail.Bolt(p, at, struck, 8, seed);
        p.DrawElement(Element.Spark, size => Shape.Star(at, 7, 26 * size, 12 * size, seed * 29));
    }

    /// <summary>Draws a ring of paper that spreads from an explosion. The ring gets thinner and thinner until it disappears.</summary>
    public static void Wave(Paper p, SKPoint at, float radius, float progress)
    {
        float r = radius * OutQuad(progress), width = 9 * (1 - progress);
        p.Outline(p.World.Tone(3.4f), width * 1.3f, Disc(at - Mul(p.Light(at), width * 0.25f), r));
        p.Outline(p.World.Tone(0), width, Disc(at, r));
    }

    /// <summary>
    /// Draws an explosion. It reaches its full size when <paramref name="age"/> is 1, and its smoke has cleared when it is 4.
    /// </summary>
    public static void Burst(Paper p, SKPoint at, float radius, float age, float wind = 0)
    {
        float r = radius * OutQuad(Math.Clamp(age, 0, 1));
        float ageAfterPeak = Math.Max(0, age - 1);
        float fireFade = Math.Min(ageAfterPeak / 0.5f, 1);
        float smokeFade = Math.Clamp((ageAfterPeak - 0.4f) / 2.6f, 0, 1);
        void Smoke(int count, float turn, float away, float size)
        {
            for (int i = 0; i < count; i++)
            {
                SKPoint drift = P(wind * r * 0.8f * smokeFade, -r * (0.3f + i * 3 % 4 * 0.1f) * smokeFade * (2 - smokeFade));
                var puff = Disc(
                    at + Mul(Dir(i * 360f / count + turn), r * away * (1 + 0.2f * smokeFade)) + drift,
                    r * (size - i % 3 * 0.06f) * (1 - smokeFade * smokeFade));
                p.Cut(i % 2 == 0 ? Element.Iron.Middle : Element.Iron.Outer, Element.Iron.Inner, P(0, -1), 2.5f, puff);
            }
        }

        if (smokeFade < 1)
            Smoke(9, 10, 0.92f, 0.34f);
        if (fireFade < 1)
            p.DrawElement(Element.Fire, size => Poly(0, [.. Enumerable.Range(0, 28).Select(
                i => at + Mul(Dir(i * 360f / 28 + size * 40), r * size * (1 - In(fireFade)) * (i % 2 == 0 ? 1.05f - i % 3 * 0.1f : 0.68f)))]));
        if (ageAfterPeak > 0 && smokeFade < 1)
            Smoke(6, 40, 0.42f, 0.5f * OutQuad(fireFade));
        for (int i = 0; i < 12 && smokeFade < 1; i++)
        {
            SKPoint scrap = at + Mul(Dir(i * 30 + 7), r * (1.12f + i % 4 * 0.14f + Math.Min(ageAfterPeak, 1) * 0.2f)) + P(0, ageAfterPeak * ageAfterPeak * 34);
            var shape = Poly(0, Mul(P(-9, -5), 1 - smokeFade), Mul(P(8, -7), 1 - smokeFade), Mul(P(4, 7), 1 - smokeFade));
            p.Fill(p.Ink, Moved(shape, scrap, i * 50 + ageAfterPeak * 120));
        }
    }

    /// <summary>Draws a laser beam coming down from the sky.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the beam's lower end.</param>
    /// <param name="width">Width of the beam at its lower end, in canvas units.</param>
    /// <param name="top">Vertical position of the beam's upper end.</param>
    /// <param name="time">Animation time of the debris, in seconds.</param>
    /// <param name="melts">Whether the beam melts the ground, which then glows and throws up debris.</param>
    public static void Beam(Paper p, SKPoint at, float width, float top, float time = 0, bool melts = true)
    {
        p.DrawElement(Element.Beam, size => Poly(
            0, P(at.X - width * size * 0.44f, top), P(at.X + width * size * 0.44f, top), P(at.X + width * size / 2, at.Y), P(at.X - width * size / 2, at.Y)));
        if (!melts)
            return;
        GroundGlow(p, at, width * 0.85f);
        for (int i = 0; i < 9; i++)
        {
            float up = 20 + (i * 31 + time * 400) % 90;
            p.Fill(
                i % 2 == 0 ? Element.Beam.Outer : p.Ink,
                Moved(Poly(0, P(-8, -4), P(7, -5), P(2, 7)), at + P((i - 4) * width * 0.34f, -up), i * 40 + up * 3));
        }
    }

    /// <summary>Draws the glow of the ground where a laser beam hits it.</summary>
    public static void GroundGlow(Paper p, SKPoint at, float halfWidth) =>
        p.DrawElement(Element.Beam, size => Disc(at, halfWidth * size, halfWidth * size * 0.24f));

    /// <summary>Draws the shell of a laser arrow as it breaks in two and falls off in flight.</summary>
    public static void Shell(Paper p, SKPoint at, float halfLength, float degrees, float progress) =>
        Halves(p, at, degrees, 3 + 70 * progress, () => Arrow.Draw(p, at, halfLength, degrees, ArrowKind.Laser, true, pieces: Arrow.ShellPieces), progress);

    /// <summary>Draws a flash of light at a point of impact. The default colours are those of a laser beam.</summary>
    public static void Flash(Paper p, SKPoint at, float radius, float progress, Element? element = null) => p.DrawElement(
        element ?? Element.Beam,
        size => Shape.Star(at, 8, radius * size * Out(progress) * (1 - In(progress)), radius * size * 0.4f * (1 - progress), 11 + progress * 30));

    /// <summary>Draws a flying cactus needle and its trail.</summary>
    public static void Needle(Paper p, SKPoint at, float degrees, float trailLength)
    {
        SKPoint ahead = Dir(degrees);
        SKPoint tip = at + Mul(ahead, 26);
        SKPoint back = at - Mul(ahead, 20);
        SKPoint end = back - Mul(ahead, trailLength);
        SKPoint side = Mul(Dir(degrees + 90), 7);
        var needle = Poly(0, tip, back + side, back - side);
        var line = Poly(0, back, end + Mul(side, 0.2f), end - Mul(side, 0.2f));
        p.Fill(p.Ink, line);
        p.Outline(p.Ink, 5, needle);
        p.Fill(Element.Needle.Inner, needle);
    }

    /// <summary>Draws a puddle of acid on the ground.</summary>
    public static void Puddle(Paper p, SKPoint at, float halfWidth) => p.DrawElement(Element.Acid, s => Join([.. Enumerable.Range(0, 7).Select(i => Disc(
        at + P((i - 3) * halfWidth * 0.28f * (0.3f + 0.7f * s), -2),
        halfWidth * (0.3f - MathF.Abs(i - 3) * 0.05f) * s,
        halfWidth * (0.15f - MathF.Abs(i - 3) * 0.02f) * s))]));

    /// <summary>
    /// Draws a flying drop of acid, or its splash if <paramref name="splashProgress"/> is above 0. The splash is over at 1.
    /// </summary>
    public static void AcidDrop(Paper p, SKPoint at, SKPoint direction, float r, float splashProgress = 0)
    {
        float turn = MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI - 90;
        if (splashProgress <= 0)
            p.DrawElement(Element.Acid, s => Drop(at, r * (0.25f + 0.75f * s), 0, turn));
        else
            for (int i = 0; i < 5; i++)
                p.DrawElement(Element.Acid, s => Disc(at + Mul(Dir(i * 72 + turn), r * 2.2f * Out(splashProgress)), r * 0.62f * s * (1 - splashProgress)));
    }

    /// <summary>
    /// Draws a ribbon of blood and hearts that flows from the victim to the shooter. The hearts have the shooter's team colour.
    /// </summary>
    public static void Drain(Paper p, SKPoint from, SKPoint to, float progress, Team team)
    {
        SKPoint On(float t) => OnArc(from, to, 90, t);
        float first = Math.Clamp(progress * 2, 0.02f, 1), last = Math.Clamp(progress * 2 - 1, 0, 0.98f);
        p.DrawElement(Element.Blood, size => Brush(
            [.. Enumerable.Range(0, 4).Select(i => On(Lerp(last, first, i / 3f)))], 6 * size, 30 * size, 20 * size, 5 * size));
        for (int i = 0; i < 3; i++) Heart(p, On(Lerp(last, first, 0.2f + i * 0.3f)), 17, team);
    }

    /// <summary>Draws a row of hearts flying from one archer to the other.</summary>
    public static void FlyingHearts(Paper p, SKPoint from, SKPoint to, float progress, Team giver)
    {
        const int count = 5;
        for (int i = 0; i < count; i++)
        {
            float t = progress * 2 - i / (count - 1f);
            if (t is > 0 and < 1) Heart(p, OnArc(from, to, 420, t), 14 + 18 * MathF.Sin(t * MathF.PI), giver);
        }
    }

    private static void Heart(Paper p, SKPoint at, float r, Team team)
    {
        var heart = Icons.Outline(Icon.Heart, at, r);
        p.Outline(p.Ink, 6, heart);
        p.Fill(team.Color, heart);
    }

    private static SKPoint OnArc(SKPoint from, SKPoint to, float height, float t) =>
        Mul(from, (1 - t) * (1 - t)) + Mul(Mid(from, to) - P(0, height), 2 * t * (1 - t)) + Mul(to, t * t);

    /// <summary>Draws an expanding ring that sweeps away status effects. Scraps in the given colours fly off with it.</summary>
    public static void Sweep(Paper p, SKPoint at, float radius, float progress, params IReadOnlyList<SKColor> colors)
    {
        float r = radius * OutQuad(progress);
        float size = MathF.Min(1, 5 * MathF.Min(progress, 1 - progress)); // everything grows at the start and shrinks at the end
        var ring = Disc(at, r);
        p.Outline(Element.Poison.Middle, 22 * size * (1 - progress * 0.6f), ring);
        p.Outline(Element.Poison.Inner, 12 * size * (1 - progress * 0.6f), ring);
        for (int i = 0; i < 6 && colors.Count > 0; i++)
        {
            SKPoint off = at + Mul(Dir(i * 60 + 20), r + 34);
            foreach (int half in new[] { 0, 180 })
                p.Fill(
                    colors[i % colors.Count],
                    Moved(Thorn(default, 14 * size, 24 * size, 5 * size), off + Mul(Dir(half + i * 30), 7), half + i * 40));
        }
    }

    /// <summary>Draws the shock waves and flying lumps of earth after a heavy impact on the ground.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Point of the impact.</param>
    /// <param name="progress">Progress of the effect, from 0 to 1.</param>
    /// <param name="groundLeft">How far the ground extends to the left, in canvas units. The waves end there.</param>
    /// <param name="groundRight">How far the ground extends to the right, in canvas units. The waves end there.</param>
    public static void Quake(Paper p, SKPoint at, float progress, float groundLeft = 400, float groundRight = 400)
    {
        float size = MathF.Min(1, 5 * (1 - progress));      // everything shrinks at the end
        foreach (int side in new[] { -1, 1 })
            for (int i = 0; i < 3; i++)
            {
                float x = (50 + i * 46) * OutQuad(progress);
                float r = MathF.Min((52 - i * 12) * size, (side < 0 ? groundLeft : groundRight) - x); // smaller near the edge of the ground
                if (r <= 0)
                    continue;
                var wave = Disc(at + P(side * x, 0), r).Less(
                    Disc(at + P(side * (x - r * 0.34f), 0), r * 1.02f), Box(at.X - 400, at.Y, 800, 200));
                p.Fill(p.Ink, wave);
            }
        for (int i = 0; i < 9; i++)
        {
            float t = progress * 0.8f, r = (6 + i * 5 % 9) * size;
            SKPoint lump = at + P((i - 4) * 52 * t, -(260 + i * 61 % 140) * t + 260 * t * t);
            p.Cut(p.World.Tone(7), p.World.Tone(2), P(0, -1), 2, Moved(
                Poly(0, P(-r, -r * 0.6f), P(r * 0.7f, -r), P(r, r * 0.6f), P(-r * 0.4f, r)), lump, i * 30));
        }
    }

    /// <summary>Draws the white paper star that bursts out behind an archer's head after a headshot.</summary>
    public static void Star(Paper p, SKPoint at, float radius, float progress)
    {
        var star = Poly(0, [.. Enumerable.Range(0, 20).Select(
            i => at + Mul(Dir(i * 18 + 9), radius * OutQuad(progress) * (i % 2 == 0 ? 1.1f - i % 3 * 0.14f : 0.62f)))]);
        p.Outline(p.Ink, 7, star);
        p.Fill(SKColors.White, star);
    }

    /// <summary>Draws the slash of a sword. <paramref name="direction"/> must be a unit vector.</summary>
    public static void Slash(Paper p, SKPoint at, SKPoint direction, float progress)
    {
        float length = Lerp(40, 170, OutQuad(progress)), width = 20 * (1 - progress);
        SKPoint side = Mul(P(-direction.Y, direction.X), width), ahead = Mul(direction, length), behind = Mul(direction, -length * 0.8f);
        p.Fill(Element.Iron.Middle, Poly(0, at + ahead, at + side, at + behind, at - side));
        p.Fill(SKColors.White, Poly(0, at + ahead, at + Mul(side, 0.5f), at + behind, at - Mul(side, 0.5f)));
    }

    /// <summary>Draws an object that has been cut in two.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">A point on the cut.</param>
    /// <param name="degrees">Direction of the cut, in degrees anticlockwise from the right.</param>
    /// <param name="gap">Distance of each half from the cut, in canvas units.</param>
    /// <param name="draw">Draws the whole object. Called once for each half.</param>
    /// <param name="fallProgress">Progress of the fall, from 0 to 1. The halves shrink at the end and disappear.</param>
    public static void Halves(Paper p, SKPoint at, float degrees, float gap, Action draw, float fallProgress = 0)
    {
        SKPoint along = Mul(Dir(degrees), 600), off = Dir(degrees + 90);
        foreach (int s in new[] { -1, 1 })
        {
            p.Canvas.Save();
            p.Canvas.Translate(off.X * gap * s, off.Y * gap * s + 300 * fallProgress * fallProgress);
            p.Canvas.RotateDegrees(-s * gap * 0.5f, at.X, at.Y);
            p.Canvas.Scale(Math.Min(1, 5 * (1 - fallProgress)), Math.Min(1, 5 * (1 - fallProgress)), at.X, at.Y);
            var side = Poly(0, at - along, at + along, at + along + Mul(off, 900 * s), at - along + Mul(off, 900 * s));
            p.Canvas.ClipPath(side, antialias: true);
            draw();
            p.Canvas.Restore();
        }
    }
}
