using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws visual effects on archers, such as flames or ice, behind and in front of the body. The body itself is never tinted.
/// </summary>
internal static class ArcherAilmentPainter
{
    /// <summary>How long a small lightning bolt is visible before it jumps, in seconds.</summary>
    private const float CrackleBeat = 0.07f;

    public static void DrawBehind(Paper p, Body b, Ailment ailment, float strength, float wind, float time)
    {
        switch (ailment)
        {
            case Ailment.Burning: Fire(p, b, strength, wind, time); break;
            case Ailment.Smoking: Smoke(p, b, strength, wind, time); break;
            case Ailment.Healing: HealingLight(p, b, strength, time, front: false); break;
            case Ailment.Electrified: Aura(p, b); break;
            case Ailment.Dazed: Stars(p, b, strength, time, front: false); break;
        }
    }

    public static void DrawInFront(Paper p, Body b, Ailment ailment, float strength, Team team, float wind, float time)
    {
        switch (ailment)
        {
            case Ailment.Burning: Sparks(p, b, strength, wind, time); break;
            case Ailment.Healing:
                HealingLight(p, b, strength, time, front: true);
                Hearts(p, b, strength, team, time);
                break;
            case Ailment.Frozen: Block(p, b, strength); break;
            case Ailment.Frosted: Crust(p, b, strength); break;
            case Ailment.Acid: Slime(p, b, strength, time); break;
            case Ailment.Poisoned: Moss(p, b, strength, time); break;
            case Ailment.Electrified: Skeleton(p, b); break;
            case Ailment.Charged: Crackle(p, b, time); break;
            case Ailment.Dazed: Stars(p, b, strength, time, front: true); break;
        }
    }

    /// <summary>Whether small lightning bolts are visible on a charged archer or object. They come in short bursts.</summary>
    public static bool IsCrackling(float time) => (int)(time / CrackleBeat) % 14 <= 4;

    /// <summary>
    /// Draws flames behind every part of the body. All red flames are drawn first, then the orange ones, then the pale cores, so that no
    /// flame hides another's core.
    /// </summary>
    private static void Fire(Paper p, Body b, float strength, float wind, float time)
    {
        Body q = b;
        float h = b.HeadHeight * (0.2f + 0.8f * strength);
        var spots = new[] {
            (q.HeadCenter + P(-0.04f, 0), 1f), (q.Neck + P(-0.1f, 0), 0.9f), (Mid(q.Neck, q.Hip), 0.9f), (q.Hip, 0.9f), (q.StringElbow, 0.7f),
            (q.StringHand, 0.6f), (q.BowHand, 0.56f), (b.BowElbow, 0.6f), (b.BackKnee, 0.72f), (b.FrontKnee, 0.66f),
            (q.BackFoot + P(0, 0.2f), 0.5f), (q.FrontFoot + P(0, 0.2f), 0.46f) };
        foreach (var (color, size) in new[] { (Element.Fire.Outer, 1f), (Element.Fire.Middle, 0.74f), (Element.Fire.Inner, 0.48f) })
            for (int i = 0; i < spots.Length; i++)
            {
                float big = spots[i].Item2;
                float high = h * (i == 0 ? 2.9f : 2.3f) * big * (0.86f + 0.14f * MathF.Sin(time * 13 + i * 2.2f));
                var flame = Thorn(
                    b.At(spots[i].Item1) + P(0, h * 0.62f * big * (0.3f + 0.7f * size)), h * 1.42f * big * size,
                    high * (0.3f + 0.7f * size), wind * high * 0.3f, 0.14f);
                p.Fill(color, flame);
            }
    }

    private static void Sparks(Paper p, Body b, float strength, float wind, float time)
    {
        float h = b.HeadHeight * strength;
        foreach (var (at, size) in new[] { (b.Hip + P(-0.06f, -0.1f), 0.5f), (b.StringElbow, 0.4f), (b.FrontFoot + P(0.06f, 0.1f), 0.4f) })
            p.DrawElement(Element.Fire, s => Thorn(
                b.At(at) + P(0, h * 0.3f * size), h * size * s, h * 1.5f * size * (0.3f + 0.7f * s), wind * h * 0.5f * size, 0.14f));
        for (int i = 0; i < 7; i++)
        {
            float age = (time * 0.9f + i / 7f) % 1;
            var spark = Disc(
                b.At(b.HeadCenter) + P(h * (i - 3) * 0.2f + wind * h * 1.4f * age, -h * (0.9f + 1.3f * age)), h * 0.07f * (1.2f - age));
            p.Fill(i % 2 == 0 ? Element.Fire.Middle : Element.Fire.Outer, spark);
        }
    }

    /// <summary>Draws grey puffs of smoke that rise from the whole body.</summary>
    private static void Smoke(Paper p, Body b, float strength, float wind, float time)
    {
        SKPoint[] spots = [b.HeadCenter, b.Neck, b.StringElbow, b.Hip, b.BowElbow, b.FrontKnee];
        for (int i = 0; i < 2 * spots.Length; i++)
            Puff(p, b.At(spots[i % spots.Length]), b.HeadHeight * strength, (time * 0.7f + i * 0.29f) % 1, i, wind);
    }

    /// <summary>Draws a puff of smoke that rises, drifts with the wind and finally shrinks.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="from">Position where the puff starts to rise.</param>
    /// <param name="size">Base size, in canvas units. Scales both the puff and the distance it travels.</param>
    /// <param name="age">Fraction of the puff's lifetime that has passed, from 0 to 1.</param>
    /// <param name="index">Index of the puff, used to vary its colour and path.</param>
    /// <param name="wind">Horizontal wind in screen space, from -1 (left) to 1 (right).</param>
    internal static void Puff(Paper p, SKPoint from, float size, float age, int index, float wind)
    {
        SKPoint at = from + P(size * (0.2f * MathF.Sin(index * 2.1f) + wind * 1.6f * age * age), -size * 2.2f * age);
        p.Fill(index % 2 == 0 ? Element.Iron.Outer : Element.Iron.Middle, Disc(at, size * 0.36f * MathF.Sin(MathF.PI * (0.1f + 0.9f * age))));
    }

    /// <summary>Draws a translucent block of ice around the archer.</summary>
    private static void Block(Paper p, Body b, float strength)
    {
        float h = b.HeadHeight;
        SKPoint On(float x, float y) => b.Feet + P(x * h * b.Face, -y * h * strength);
        var whole = Poly(
            0, On(-1.06f, -0.04f), On(-1.2f, 0.5f), On(-0.96f, 1.5f), On(-1.06f, 2.3f), On(-0.52f, 3.06f), On(0.1f, 3.42f), On(0.72f, 3.1f),
            On(1.2f, 2.5f), On(1.08f, 1.6f), On(1.28f, 0.7f), On(1.1f, -0.04f));
        p.Fill(Element.Ice.Middle.WithAlpha(150), whole);
        p.Fill(
            SKColors.White.WithAlpha(150), Poly(0, On(0.1f, 3.42f), On(0.72f, 3.1f), On(1.2f, 2.5f), On(0.6f, 2.36f)),
            Poly(0, On(1.08f, 1.6f), On(1.28f, 0.7f), On(1.1f, -0.04f), On(0.74f, 0.5f)),
            Poly(0, On(-1.06f, 2.3f), On(-0.52f, 3.06f), On(-0.66f, 2.2f)));
        p.Fill(Element.Ice.Outer.WithAlpha(120), Poly(0, On(-1.2f, 0.5f), On(-0.96f, 1.5f), On(-0.6f, 0.9f), On(-1.06f, -0.04f)),
            Poly(0, On(1.2f, 2.5f), On(1.08f, 1.6f), On(0.74f, 0.5f), On(0.6f, 2.36f)));
        p.Outline(Element.Ice.Outer, 4, whole);
        foreach (var (x, tall) in new[] { (-1.2f, 0.7f), (-0.9f, 0.4f), (1.3f, 0.6f), (1.02f, 0.34f) })
            Crystal(p, On(x, -0.04f), On(x * 1.08f, tall), 0.18f * h);
    }

    /// <summary>Draws a spike of ice with a lighter right half.</summary>
    internal static void Crystal(Paper p, SKPoint bottom, SKPoint tip, float halfWidth)
    {
        var spike = Poly(0, bottom - P(halfWidth, 0), tip, bottom + P(halfWidth, 0));
        var lit = Poly(0, bottom, tip, bottom + P(halfWidth, 0));
        p.Outline(Element.Ice.Outer, 4, spike);
        p.Fill(Element.Ice.Middle, spike);
        p.Fill(Element.Ice.Inner, lit);
    }

    /// <summary>
    /// Draws the frost that remains after the ice block has shattered: a layer on the head, icicles below the arms and spikes on the feet.
    /// </summary>
    private static void Crust(Paper p, Body b, float strength)
    {
        Body q = b;
        float h = b.HeadHeight;
        void Spike(SKPoint root, SKPoint tip, float halfWidth) => Crystal(p, root, Mix(root, tip, strength), halfWidth * strength);
        foreach (var (from, to, n) in new[] { (q.Neck + P(0.1f, -0.1f), q.BowHand, 5), (q.Neck + P(-0.1f, -0.2f), q.StringElbow, 3) })
            for (int i = 1; i <= n; i++)
            {
                SKPoint root = b.At(from + Mul(to - from, (i - 0.2f) / n));
                Spike(root, root + P(0, h * (i % 2 == 0 ? 0.62f : 0.4f)), 0.1f * h);
            }
        SKPoint On(float x, float y) => b.At(q.HeadCenter + Mix(P(0, 0.5f), P(x, y), strength));
        var cap = Poly(
            0, On(-0.54f, -0.12f), On(-0.56f, 0.2f), On(-0.3f, 0.54f), On(-0.02f, 0.66f), On(0.3f, 0.52f), On(0.5f, 0.24f), On(0.34f, 0.2f),
            On(0.24f, 0.3f), On(0.06f, 0.18f), On(-0.06f, 0.26f), On(-0.2f, 0), On(-0.3f, 0.12f), On(-0.42f, -0.24f));
        var lit = Poly(0, On(-0.02f, 0.66f), On(0.3f, 0.52f), On(0.5f, 0.24f), On(0.34f, 0.2f), On(0.24f, 0.3f), On(0.1f, 0.4f));
        p.Outline(Element.Ice.Outer, 4, cap);
        p.Fill(Element.Ice.Middle, cap);
        p.Fill(Element.Ice.Inner, lit);
        foreach (SKPoint foot in new[] { q.BackFoot, q.FrontFoot })
        {
            Spike(b.At(foot + P(-0.1f, -0.03f)), b.At(foot + P(-0.2f, 0.6f)), 0.2f * h);
            Spike(b.At(foot + P(0.3f, -0.03f)), b.At(foot + P(0.36f, 0.4f)), 0.18f * h);
            Spike(b.At(foot + P(0.1f, -0.03f)), b.At(foot + P(0.1f, 0.34f)), 0.2f * h);
        }
    }

    /// <summary>Draws an electric glow around the whole body.</summary>
    private static void Aura(Paper p, Body b)
    {
        SKPath[] parts = [.. b.Trunk(), b.BowArm(), b.StringArm(), Drop(b.At(b.HeadCenter), b.HeadHeight / 2, 0)];
        foreach (var (color, wide) in new[] { (Element.Spark.Outer, 0.4f), (Element.Spark.Middle, 0.28f), (Element.Spark.Inner, 0.1f) })
            foreach (var part in parts)
                p.Outline(color, wide * b.HeadHeight, part);
    }

    /// <summary>Draws short bursts of small lightning bolts that jump between joints. Each burst appears in a different place.</summary>
    private static void Crackle(Paper p, Body b, float time)
    {
        SKPoint[] spots = [b.HeadCenter + P(0, 0.3f), b.StringElbow, b.StringHand, b.Hip, b.BowHand, b.BowElbow, b.FrontKnee, b.Neck, b.BackFoot];
        if (!IsCrackling(time)) return;
        int beat = (int)(time / CrackleBeat);
        for (int i = 0; i < 2; i++)
        {
            int from = (beat / 14 * 5 + i * 4) % spots.Length;
            Trail.Bolt(p, b.At(spots[from]), b.At(spots[(from + 1) % spots.Length]), 0.05f * b.HeadHeight, beat + i);
        }
    }

    /// <summary>
    /// Draws the front or rear half of a ring of stars that circle over the head. The stars always face outwards, so they are edge-on and
    /// invisible when they change sides.
    /// </summary>
    private static void Stars(Paper p, Body b, float strength, float time, bool front)
    {
        const int count = 5;
        const float speed = 210;                            // degrees per second
        float h = b.HeadHeight * Engine.Ease.Smooth(strength);
        SKPoint middle = b.At(b.HeadCenter) - P(0, 0.72f * b.HeadHeight);
        for (int i = 0; i < count; i++)
        {
            SKPoint around = Dir(time * speed + i * 360f / count);
            if (around.Y > 0 != front) continue;

            SKPoint at = middle + P(around.X * 0.78f * h, around.Y * 0.19f * h);
            float r = (0.2f + 0.03f * around.Y) * h;
            var star = Star(default, 5, r, r * 0.5f, radius: r * 0.1f);
            p.Canvas.Save();
            p.Canvas.Translate(at.X, at.Y);
            p.Canvas.Scale(MathF.Abs(around.Y), 1);
            p.Outline(p.Ink, 0.08f * h, star);
            p.Cut(Style.Gold, Element.Spark.Inner, p.Light(at), 0.03f * h, star);
            p.Canvas.Restore();
        }
    }

    /// <summary>Draws the skeleton on top of the body, for use during a flash of lightning.</summary>
    private static void Skeleton(Paper p, Body b)
    {
        float h = b.HeadHeight, f = b.Face;
        Body q = b;
        SKColor bone = p.World.Tone(0);
        void Bone(SKPoint from, SKPoint to, float wide = 0.09f)
        {
            SKPoint a = b.At(from), c = b.At(to);
            SKPoint d = c - a;
            SKPoint n = Mul(P(-d.Y, d.X), wide * 0.62f * h / MathF.Max(d.Length, 1));
            a += Mul(d, 0.12f);
            c -= Mul(d, 0.12f);
            p.Line(a, c, wide * h, bone);
            p.Fill(
                bone, Disc(a + n, wide * 0.74f * h), Disc(a - n, wide * 0.74f * h), Disc(c + n, wide * 0.74f * h),
                Disc(c - n, wide * 0.74f * h));
        }
        foreach (var (knee, foot) in new[] { (q.BackKnee, q.BackFoot), (q.FrontKnee, q.FrontFoot) })
        {
            Bone(q.Hip, knee);
            Bone(knee, foot + P(0, 0.12f), 0.08f);
            p.Line(b.At(foot + P(0.04f, 0.1f)), b.At(foot + P(0.22f, 0.1f)), 0.07f * h, bone);
        }
        Bone(q.Neck + P(-0.04f, -0.14f), q.StringElbow, 0.08f);
        Bone(q.StringElbow, q.StringHand, 0.07f);
        Bone(q.Neck + P(0.04f, -0.14f), b.BowElbow, 0.08f);
        Bone(b.BowElbow, q.BowHand, 0.07f);
        p.Line(b.At(q.Hip), b.At(q.Neck), 0.07f * h, bone);
        for (int i = 0; i < 4; i++)
        {
            SKPoint mid = b.At(q.Hip + Mul(q.Neck - q.Hip, 0.42f + i * 0.15f));
            SKPoint rib = P(h * (0.15f + 0.02f * i), 0.03f * h);
            p.Line(mid - rib, mid, 0.05f * h, bone);
            p.Line(mid, mid + P(rib.X, -rib.Y), 0.05f * h, bone);
        }
        SKPoint s = b.At(q.HeadCenter);
        p.Fill(bone, Disc(b.At(q.Hip), 0.15f * h, 0.09f * h), Disc(s + P(0.04f * h * f, -0.06f * h), 0.38f * h, 0.36f * h),
            Box(s.X + 0.08f * h * f - 0.2f * h, s.Y + 0.16f * h, 0.4f * h, 0.24f * h, 0.06f * h));
        p.Fill(p.Ink, Disc(s + P(0.04f * h * f, 0), 0.11f * h, 0.14f * h), Disc(s + P(0.3f * h * f, 0), 0.09f * h, 0.14f * h),
            Poly(0, s + P(0.18f * h * f, 0.1f * h), s + P(0.13f * h * f, 0.2f * h), s + P(0.23f * h * f, 0.2f * h)));
        for (int i = -1; i <= 1; i++)
            p.Line(s + P((0.08f + i * 0.1f) * h * f, 0.28f * h), s + P((0.08f + i * 0.1f) * h * f, 0.4f * h), 0.03f * h, p.Ink);
    }

    /// <summary>
    /// Draws slime or moss along a line: a thick layer with rounded strands hanging down from it. If the thickness is 0, only the strands
    /// are drawn.
    /// </summary>
    internal static void DrawStrands(Paper p, Element e, SKPoint[] line, float thickness, params float[] strandLengths) => p.DrawElement(e, s =>
    {
        var parts = new List<SKPath>();
        if (thickness > 0)
            parts.Add(Brush(line, thickness * s, thickness * s));
        SKPoint[] along = Smooth(line, 10);
        for (int i = 0; i < strandLengths.Length; i++)
        {
            SKPoint root = along[(int)((i + 0.5f) / strandLengths.Length * (along.Length - 1))];
            float w = MathF.Max(thickness, MathF.Abs(strandLengths.Max()) * 0.2f) * 0.62f * s;
            parts.Add(Box(root.X - w / 2, root.Y - w / 2, w, strandLengths[i] + w / 2 * (1 + s), w / 2));
        }
        return Join([.. parts]);
    });

    private static void Slime(Paper p, Body b, float strength, float time)
    {
        Body q = b;
        float h = b.HeadHeight * strength, run = 0.9f + 0.1f * MathF.Sin(time * 2);
        SKPoint On(float x, float y) => b.At(q.HeadCenter + P(x, y));
        p.DrawElement(Element.Acid, s => Disc(b.Feet, 1.1f * h * s, 0.12f * h * s));
        DrawStrands(
            p, Element.Acid, [b.At(q.Neck + P(-0.02f, -0.1f)), b.At(Mid(q.Neck, q.StringElbow) + P(-0.04f, 0.02f)), b.At(q.StringElbow)],
            0.2f * h, 0.5f * h * run, 0.28f * h, 0.62f * h);
        DrawStrands(
            p, Element.Acid, [b.At(q.Neck + P(0.12f, -0.1f)), b.At(b.BowElbow + P(0, 0.06f)), b.At(q.BowHand + P(0, 0.06f))], 0.2f * h,
            0.4f * h, 0.72f * h * run, 0.3f * h, 0.5f * h);
        DrawStrands(
            p, Element.Acid, [On(-0.42f, 0.04f), On(-0.3f, 0.28f), On(-0.04f, 0.42f), On(0.26f, 0.36f), On(0.42f, 0.2f)], 0.3f * h,
            0.46f * h, 0.2f * h, 0.4f * h * run, 0.16f * h, 0.34f * h);
        SKPoint[] dripping = [q.StringElbow, b.BowElbow, q.BowHand];
        for (int i = 0; i < dripping.Length; i++)
        {
            float fall = (time * 1.1f + i * 0.34f) % 1;
            SKPoint drop = b.At(dripping[i] + P(0.04f, -0.7f)) + P(0, fall * h * 0.8f);
            p.DrawElement(Element.Acid, s => Drop(drop, h * 0.085f * (0.3f + 0.7f * s), 0));
        }
    }

    /// <summary>Draws swamp poison: hanging moss, mushrooms on the head, rising bubbles and drooping eyelids.</summary>
    private static void Moss(Paper p, Body b, float strength, float time)
    {
        Body q = b;
        float h = b.HeadHeight * strength, f = b.Face;
        DrawStrands(
            p, Element.Poison, [b.At(q.Neck + P(0.1f, -0.1f)), b.At(b.BowElbow), b.At(q.BowHand)], 0, 0.44f * h, 0.66f * h, 0.36f * h,
            0.56f * h);
        DrawStrands(p, Element.Poison, [b.At(q.Neck + P(-0.1f, -0.2f)), b.At(q.StringElbow)], 0, 0.5f * h, 0.7f * h, 0.4f * h);
        foreach (var (x, y, r) in new[] { (-0.44f, 0.24f, 0.26f), (-0.56f, -0.06f, 0.18f) })
        {
            SKPoint at = b.At(q.HeadCenter + P(x, y));
            var cap = Arch(at.X, at.Y, 2 * r * h, r * h);
            p.Outline(p.Ink, 4, cap);
            p.Fill(Element.Poison.Middle, cap);
            p.Fill(
                Element.Poison.Inner, Disc(at + P(-0.3f * r * h, -0.4f * r * h), 0.16f * r * h),
                Disc(at + P(0.3f * r * h, -0.34f * r * h), 0.2f * r * h), Disc(at + P(0.02f * r * h, -0.74f * r * h), 0.13f * r * h));
        }
        for (int i = 0; i < 7; i++)
        {
            float age = (time * 0.4f + i * 0.37f) % 1;
            float r = h * (0.07f + 0.17f * age) * (i % 2 == 0 ? 1 : 0.7f);
            SKPoint at = b.At(q.HeadCenter) + P(h * 0.66f * MathF.Sin(i * 2.4f + age * 2), -h * (0.6f + 1.2f * age));
            p.Fill(Element.Poison.Outer, Disc(at, r));
            p.Fill(Element.Poison.Middle, Disc(at, r * 0.74f));
            p.Fill(Element.Poison.Inner, Disc(at - P(r * 0.24f, r * 0.26f), r * 0.24f));
        }
        foreach (float x in new[] { 0.06f, 0.32f })
        {
            SKPoint eye = b.At(q.HeadCenter) + P(x * h * f, 0);
            p.Fill(p.Ink, Box(eye.X - 0.1f * h, eye.Y - 0.2f * h, 0.2f * h, 0.2f * h));
        }
    }

    /// <summary>Draws the front or back half of the light bands that rise around an archer who is being healed.</summary>
    private static void HealingLight(Paper p, Body b, float strength, float time, bool front)
    {
        float h = b.HeadHeight;
        for (int i = 0; i < 4; i++)
        {
            float y = (i + time * 0.8f % 1) / 4 * 3;
            float r = h * (1.16f - 0.12f * y);
            float wide = 0.2f * h * strength * MathF.Sin(MathF.PI * Math.Clamp(y / 3, 0.05f, 0.95f));
            float s = front ? 0.24f : -0.24f;
            SKPoint at = b.Feet - P(0, (0.1f + y) * h);
            var strip = Brush(
                [at + P(-r, 0.14f * h), at + P(-r * 0.5f, (0.12f + s) * h), at + P(r * 0.5f, (s - 0.1f) * h), at + P(r, -0.18f * h)],
                wide * 0.1f, wide, wide, wide * 0.1f);
            p.Fill(front ? SKColors.White : p.World.Tone(3), strip);
        }
    }

    /// <summary>Draws rising hearts in the archer's team colour, like all other health indicators.</summary>
    private static void Hearts(Paper p, Body b, float strength, Team team, float time)
    {
        float h = b.HeadHeight;
        for (int i = 0; i < 5; i++)
        {
            float age = (time * 0.5f + i / 5f) % 1;
            var heart = Icons.Outline(
                Icon.Heart, b.Feet + P(h * (i % 2 == 0 ? -1 : 1) * (1.1f + 0.2f * MathF.Sin(i * 3 + age * 5)), -h * (0.4f + 3 * age)),
                h * 0.27f * strength * MathF.Sin(MathF.PI * (0.15f + 0.8f * age)));
            p.Outline(p.Ink, 6, heart);
            p.Fill(team.Color, heart);
        }
    }
}
