using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws characters and objects that occasionally appear in the scenery. <c>progress</c> runs from 0 to 1 during a visit. For a visitor
/// that rises from behind something, pass a point on the edge that hides it.
/// </summary>
public static class Visitors
{
    /// <summary>
    /// Draws an angry balloon that rises from behind the viaduct, glares and bursts. It starts below the canvas and rises to the point
    /// <paramref name="top"/>.
    /// </summary>
    public static void Balloon(Paper p, SKPoint top, float progress)
    {
        PaperWorld w = p.World;
        const float burst = 0.86f;
        SKPoint at = P(top.X + 16 * MathF.Sin(progress * 14), Lerp(1170, top.Y, GetPartProgress(progress, 0, 0.35f)));
        if (progress > burst)
        {
            float age = (progress - burst) / (1 - burst);
            for (int i = 0; i < 14; i++)
            {
                SKPoint scrap = at + Mul(Dir(i * 26), 20 + 110 * age) + P(0, 90 * age * age);
                p.Fill(w.Tone(i % 2 == 0 ? 4.6f : 3), Moved(Poly(0, P(-9, -5), P(8, -7), P(3, 9)), scrap, i * 50 + age * 200));
            }
            return;
        }
        float swell = 1 + 0.05f * MathF.Sin(progress * 60) + 0.22f * Engine.Ease.Smooth(Math.Clamp((progress - 0.6f) / 0.26f, 0, 1));
        p.Cut(
            w.Tone(4.5f), w.Tone(2.4f), p.Light(at), 3, Drop(at, 44 * swell, 0, 180), Thorn(at + P(-24, -32 * swell), 20, 34, -10),
            Thorn(at + P(24, -32 * swell), 20, 34, 10));
        float look = 5 * MathF.Sin(progress * 20);
        foreach (int side in new[] { -1, 1 })
        {
            p.Fill(w.Tone(0.4f), Disc(at + P(side * 16, -6), 12));
            p.Fill(w.Tone(6), Disc(at + P(side * 16 + look, -4), 5));
            p.Line(at + P(side * 28, -26), at + P(side * 8, -18), 5, w.Tone(6));
        }
    }

    /// <summary>
    /// Draws a shaggy monster in the castle's dungeon. It peeks over the windowsill, takes hold of the bars, looks out and sinks back.
    /// </summary>
    public static void CagedMonster(Paper p, float progress)
    {
        PaperWorld w = p.World;
        float Pass(float start, float end) => GetPartProgress(progress, start, end);
        float up = 0.5f * Pass(0, 0.1f) + 0.5f * Pass(0.28f, 0.4f) - 0.45f * Pass(0.76f, 0.86f) - 0.55f * Pass(0.93f, 1);
        float look = 2.6f * (Pass(0.16f, 0.19f) - 2 * Pass(0.22f, 0.25f) + Pass(0.42f, 0.45f) + Pass(0.56f, 0.59f) - Pass(0.66f, 0.69f));
        float blink = MathF.Min(1, 60 * MathF.Min(MathF.Abs(progress - 0.5f), MathF.Abs(progress - 0.89f)));
        float open = Pass(0.11f, 0.14f) * blink + 0.01f;
        SKPoint head = P(0, 46 - 86 * up), light = p.Light(Castle.DungeonSill);

        p.Canvas.Save();
        p.Canvas.Translate(Castle.DungeonSill);
        p.Canvas.Scale(Castle.DungeonScale);
        p.Canvas.Save();
        p.Canvas.ClipPath(Castle.DungeonGaps, antialias: true);
        p.Cut(
            w.Tone(4.7f), w.Tone(3), light, 2, Disc(head, 32, 29), Box(head.X - 21, head.Y, 42, 90, 10),
            Thorn(head + P(-21, -12), 20, 30, -13), Thorn(head + P(21, -12), 20, 30, 13),
            Thorn(head + P(-10, -24), 13, 13, -3), Thorn(head + P(10, -24), 13, 13, 3));
        foreach (int side in new[] { -1, 1 })
        {
            SKPoint eye = head + P(side * 11, -4);
            p.Fill(w.Tone(0.2f), Disc(eye, 7, 9 * open));
            p.Fill(w.Tone(7), Disc(eye + P(look, 0), 3, 4 * open));
            p.Fill(w.Tone(1), Thorn(head + P(side * 11, 17), 6, 7, 0));
        }
        p.Canvas.Restore();
        DrawAboveLine(p, default, () =>
        {
            CagedHand(p, light, -1, Pass(0.33f, 0.38f) - Pass(0.74f, 0.79f), Pass(0.38f, 0.41f) - Pass(0.71f, 0.74f));
            CagedHand(p, light, 1, Pass(0.36f, 0.41f) - Pass(0.77f, 0.82f), Pass(0.41f, 0.44f) - Pass(0.74f, 0.77f));
        });
        p.Canvas.Restore();
    }

    /// <summary>Draws one of the caged monster's hands.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="light">Direction towards the lamp.</param>
    /// <param name="side">-1 for the hand on the left of the window, 1 for the one on the right.</param>
    /// <param name="up">How far the hand has risen above the windowsill, from 0 to 1.</param>
    /// <param name="grip">How far the fingers reach round the bar, from 0 to 1.</param>
    private static void CagedHand(Paper p, SKPoint light, int side, float up, float grip)
    {
        PaperWorld w = p.World;
        SKPoint hand = P(side * (Castle.DungeonBarDistance + 8), 18 - 39 * up);
        p.Cut(w.Tone(4.7f), w.Tone(3), light, 1, Box(hand.X - 4 + side, hand.Y - 3, 8, 60, 4));
        for (int i = 0; i < 3; i++)
        {
            SKPoint knuckle = hand + P(0, i * 8.5f), tip = knuckle - P(side * (0.1f + 13 * grip), 0);
            p.Fill(w.Tone(1), Poly(0, tip + P(0, -2.6f), tip - P(side * (3 + 5 * grip), -1), tip + P(0, 2.6f)));
            p.Cut(w.Tone(4.9f), w.Tone(3), light, 1, Brush([knuckle, tip], 6.4f, 6.4f));
        }
    }

    /// <summary>
    /// Draws a sleeping seal. <paramref name="headLift"/> and <paramref name="flipperLift"/> are how far it raises its head and its
    /// flipper, from 0 to 1.
    /// </summary>
    public static void Seal(Paper p, SKPoint at, float time, float headLift, float flipperLift)
    {
        PaperWorld w = p.World;
        float breath = 2 * MathF.Sin(time * 1.6f);
        SKPoint head = at + P(66 - 6 * headLift, -18 - 40 * headLift);
        p.Cut(
            w.Tone(5.3f), w.Tone(2), p.Light(at), 2.5f,
            Brush([at + P(-80, -4), at + P(-40, -15), at + P(8, -22), at + P(46, -17 - 12 * headLift), head], 8, 32, 50 + breath, 38, 32),
            Poly(4, at + P(-70, -10), at + P(-108, -24), at + P(-94, -5), at + P(-108, 8), at + P(-72, 2)));
        p.Fill(w.Tone(4.7f), Brush([at + P(26, -10), at + P(12, 6 - 16 * flipperLift), at + P(-12, 9 - 24 * flipperLift)], 18, 14, 5));
        if (headLift > 0.3f)
            p.Fill(w.Tone(7), Disc(head + P(4, -4), 3.5f));
        else
            p.Line(head + P(0, -2), head + P(8, 0), 2.5f, w.Tone(7));
        p.Fill(w.Tone(7), Disc(head + P(16, 2), 4));
    }

    /// <summary>
    /// Draws a crow on a branch. It caws, or hops and flaps its wings if <paramref name="hops"/> is set. <paramref name="movement"/> is the
    /// strength of the movement, from 0 to 1.
    /// </summary>
    public static void Crow(Paper p, SKPoint at, float time, float movement, bool hops)
    {
        PaperWorld w = p.World;
        SKPoint body = at - P(0, 16 + (hops ? 12 * movement : 0)), head = body + P(15, -16 + (hops ? 0 : 8 * movement));
        p.Cut(
            w.Tone(5.6f), w.Tone(2.6f), p.Light(at), 2, Brush([body + P(-34, 16), body + P(-8, 2), head], 5, 24, 17),
            Thorn(head + P(5, 0), 10, 19, -2 * movement).With(Disc(head, 9)));
        if (hops && movement > 0.05f)
            p.Fill(w.Tone(5.2f), Birds.Wing(body + P(-2, -4), 34, 40, MathF.Sin(time * 22)));
        p.Fill(w.Tone(0.4f), Disc(head + P(2, -2), 2.4f));
        p.Line(body + P(0, 10), at + P(0, 2), 2, w.Tone(5.6f));
    }

    /// <summary>Draws a lake monster that emerges from the water, looks round and dives again.</summary>
    public static void LakeMonster(Paper p, SKPoint water, float progress)
    {
        PaperWorld w = p.World;
        float up = GetRise(progress, 0.18f), look = MathF.Sin(progress * 12);
        SKPoint head = water + P(34 + 8 * look, 46 - 150 * up);
        DrawAboveLine(p, water, () =>
        {
            p.Cut(
                w.Tone(5), w.Tone(2.6f), p.Light(water), 3,
                Brush([water + P(0, 30), water + P(-10, 10 - 60 * up), water + P(12, 24 - 124 * up), head], 44, 34, 26, 24),
                Brush([head, head + P(30, 8)], 28, 20), Disc(water + P(-78, 44 - 58 * up), 40, 30), Disc(water + P(-150, 46 - 50 * up), 30, 22));
            foreach (int i in new[] { 0, 1, 2 })
                p.Fill(w.Tone(4.2f), Thorn(water + P(-16 + i * 6, -10 + 40 * (1 - up) - 34 * i * up), 14, 18, -14));
            p.Fill(w.Tone(0.3f), Disc(head + P(4, -6), 6));
            p.Fill(w.Tone(7), Disc(head + P(6 + 2 * look, -6), 2.8f));
        });
        Ripples(p, water, progress);
    }

    /// <summary>Draws a submarine that surfaces, periscope first.</summary>
    public static void Submarine(Paper p, SKPoint water, float progress)
    {
        PaperWorld w = p.World;
        float pipe = GetRise(progress, 0.12f), hull = GetRise(Math.Clamp((progress - 0.2f) / 0.6f, 0, 1), 0.25f);
        SKPoint at = water + P(-60 + 120 * progress, 66 - 56 * hull - 46 * pipe);
        DrawAboveLine(p, water, () =>
        {
            p.Cut(
                w.Tone(5), w.Tone(2.4f), p.Light(water), 3, Disc(at + P(0, 26), 92, 30), Box(at.X - 26, at.Y - 22, 52, 36, 8),
                Brush([at + P(6, -20), at + P(6, -56), at + P(22, -58)], 9, 9, 11));
            p.Fill(w.Tone(0.4f), Disc(at + P(28, -58), 5), Disc(at + P(-46, 22), 8), Disc(at + P(-18, 22), 8), Disc(at + P(10, 22), 8));
        });
        Ripples(p, water + P(-60 + 120 * progress, 0), progress);
    }

    /// <summary>Draws a friendly sponge that bobs in the water.</summary>
    public static void Sponge(Paper p, SKPoint water, float progress)
    {
        PaperWorld w = p.World;
        SKPoint at = water + P(0, 46 - 70 * GetRise(progress, 0.2f) + 5 * MathF.Sin(progress * 30));
        DrawAboveLine(p, water, () =>
        {
            p.Cut(w.Tone(3.8f), w.Tone(1.6f), p.Light(water), 3, Box(at.X - 34, at.Y - 38, 68, 84, 14));
            p.Fill(w.Tone(4.8f), Disc(at + P(-22, -24), 5), Disc(at + P(22, 10), 6), Disc(at + P(18, -28), 4), Disc(at + P(-20, 16), 4));
            foreach (int side in new[] { -1, 1 })
            {
                p.Fill(w.Tone(0.2f), Disc(at + P(side * 12, -8), 10));
                p.Fill(w.Tone(6.6f), Disc(at + P(side * 12 + 3 * MathF.Sin(progress * 14), -7), 4));
            }
        });
        Ripples(p, water, progress);
    }

    /// <summary>Draws a deep-sea creature that emerges from the water, tentacles first.</summary>
    public static void DeepOne(Paper p, SKPoint water, float progress)
    {
        PaperWorld w = p.World;
        float arms = GetRise(progress, 0.2f), up = GetRise(Math.Clamp((progress - 0.2f) / 0.7f, 0, 1), 0.25f);
        SKPoint at = water + P(0, 90 - 116 * up);
        DrawAboveLine(p, water, () =>
        {
            for (int i = -2; i <= 2; i++)
            {
                if (i == 0)
                    continue;
                float wave = 14 * MathF.Sin(progress * 16 + i * 2), high = (130 - 24 * MathF.Abs(i)) * arms;
                SKPoint root = water + P(i * 52, 30);
                p.Cut(
                    w.Tone(5.2f), w.Tone(3), p.Light(water), 2,
                    Brush([root, root - P(wave * 0.3f, high * 0.6f), root - P(wave - i * 10, high), root - P(wave - i * 26, high - 14)], 26, 20, 12, 5));
            }
            p.Cut(w.Tone(5.4f), w.Tone(3), p.Light(water), 3, Disc(at, 62, 74));
            p.Fill(w.Tone(0.5f), Disc(at + P(-22, -30), 12, 15 * up), Disc(at + P(22, -30), 12, 15 * up));
            p.Fill(w.Tone(7), Box(at.X - 25, at.Y - 40, 6, 20, 3), Box(at.X + 19, at.Y - 40, 6, 20, 3));
        });
        Ripples(p, water, progress);
    }

    /// <summary>Draws a flying saucer that crosses the sky in jumps. Between the jumps, it shines a beam of light downwards.</summary>
    public static void Saucer(Paper p, float progress)
    {
        PaperWorld w = p.World;
        float step = MathF.Floor(progress * 6), jumpProgress = Engine.Ease.Smooth(Math.Clamp((progress * 6 - step) * 2.4f, 0, 1));
        float jumps = step + jumpProgress;
        SKPoint at = P(Lerp(-140, 2060, jumps / 6), 470 + 60 * MathF.Sin(jumps * 2.4f) + 8 * MathF.Sin(progress * 70));
        if (jumpProgress >= 1)
            p.Fill(w.Tone(0.2f).WithAlpha(150), Poly(0, at + P(-18, 10), at + P(18, 10), at + P(64, 190), at + P(-64, 190)));
        p.Cut(w.Tone(2.6f), w.Tone(0.6f), P(0, -1), 2, Disc(at - P(0, 14), 32, 28));
        p.Cut(w.Tone(4.6f), w.Tone(1.6f), P(0, -1), 3, Disc(at, 78, 17));
        for (int i = -2; i <= 2; i++)
            p.Fill(w.Tone((int)(progress * 40 + i + 9) % 3 == 0 ? 0.2f : 3.4f), Disc(at + P(i * 27, 3 - MathF.Abs(i)), 5));
        p.Fill(w.Tone(5.6f), Drop(at - P(0, 20), 10, 0.2f));
    }

    /// <summary>Draws a character that holds up a score of 10 after a headshot.</summary>
    public static void Judge(Paper p, SKPoint ground, float progress, JudgeKind kind)
    {
        PaperWorld w = p.World;
        float up = GetRise(progress, 0.14f), wobble = 7 * MathF.Sin(progress * 34) * up;
        SKPoint at = ground + P(0, 74 - 106 * up), sign = at + P(-34, -44 + wobble * 0.4f);
        DrawAboveLine(p, ground, () =>
        {
            p.Line(at + P(-22, 26), sign, 5, w.Tone(5.8f));
            switch (kind)
            {
                case JudgeKind.Penguin:
                    p.Cut(w.Tone(6), w.Tone(2), p.Light(at), 2.5f, Disc(at + P(0, 26), 27, 46), Disc(at - P(0, 12), 20));
                    p.Fill(w.Tone(0.6f), Disc(at + P(-3, 32), 17, 36), Disc(at + P(-6, -12), 12, 11));
                    p.Fill(w.Tone(3.2f), Poly(0, at + P(-14, -12), at + P(-32, -6), at + P(-13, -4)));
                    break;
                case JudgeKind.Dragon:
                    p.Cut(
                        w.Tone(5), w.Tone(1.6f), p.Light(at), 2.5f, Brush([at + P(8, 70), at + P(6, 20), at - P(0, 10)], 40, 34, 34),
                        Brush([at - P(0, 10), at + P(-30, -4)], 30, 18), Thorn(at + P(6, -22), 12, 28, 12), Thorn(at + P(14, -10), 12, 26, 18));
                    break;
                case JudgeKind.Monster:
                    p.Cut(
                        w.Tone(5), w.Tone(2.4f), p.Light(at), 2.5f, Brush([at + P(16, 70), at + P(18, 24), at - P(0, 10)], 34, 24, 28),
                        Brush([at - P(0, 10), at + P(-28, -6)], 28, 20));
                    break;
                case JudgeKind.Fish:
                    p.Cut(
                        w.Tone(4.6f), w.Tone(1.6f), p.Light(at), 2.5f, Brush([at - P(4, 34), at + P(0, 10), at + P(6, 74)], 10, 54, 26),
                        Poly(0, at + P(20, -6), at + P(44, 14), at + P(22, 28)));
                    break;
            }
            p.Fill(w.Tone(0), Disc(at - P(6, 16), 6));
            p.Fill(w.Tone(7.4f), Disc(at - P(8, 16), 3));
            p.Cut(w.Tone(0), w.Tone(3), P(0, 1), 3, Box(sign.X - 30, sign.Y - 24, 56, 42, 7));
            p.Text("10", sign.X - 2, sign.Y + 9, 34, w.Tone(7.4f), SKTextAlign.Center);
        });
    }

    /// <summary>Draws a firework with three bursts of paper stars.</summary>
    public static void Firework(Paper p, SKPoint at, float progress)
    {
        for (int ring = 0; ring < 3; ring++)
        {
            float age = Math.Clamp(progress * 1.8f - ring * 0.4f, 0, 1), far = Engine.Ease.OutQuad(age);
            if (age is 0 or 1)
                continue;
            SKPoint middle = at + P(ring * 70 - 70, -40 * (ring % 2));
            for (int i = 0; i < 12; i++)
                p.Fill(p.World.Tone(i % 2 == 0 ? 0.2f : 4.2f), Moved(
                    Thorn(default, 9 * (1.2f - age), 34 * (1.2f - age), 0), middle + Mul(Dir(i * 30 + ring * 11), 14 + 92 * far), 90 - i * 30));
        }
    }

    /// <summary>
    /// Returns how far a visitor has risen, from 0 to 1. Rising and sinking each take the fraction <paramref name="riseTime"/> of the
    /// visit.
    /// </summary>
    private static float GetRise(float progress, float riseTime) => Engine.Ease.Smooth(Math.Clamp(MathF.Min(progress, 1 - progress) / riseTime, 0, 1));

    /// <summary>
    /// Returns the progress of a part of a visit, from 0 to 1. <paramref name="start"/> and <paramref name="end"/> are the visit's
    /// progress at the start and the end of this part.
    /// </summary>
    private static float GetPartProgress(float progress, float start, float end) =>
        Engine.Ease.Smooth(Math.Clamp((progress - start) / (end - start), 0, 1));

    /// <summary>Draws only what is above a horizontal line, so that a visitor appears to rise from behind an object.</summary>
    private static void DrawAboveLine(Paper p, SKPoint line, Action draw)
    {
        p.Canvas.Save();
        p.Canvas.ClipRect(new(line.X - 400, line.Y - 400, line.X + 400, line.Y));
        draw();
        p.Canvas.Restore();
    }

    private static void Ripples(Paper p, SKPoint water, float progress)
    {
        float wide = GetRise(progress, 0.2f);
        for (int i = 0; i < 3; i++)
            p.Fill(p.World.Tone(1.8f), Box(water.X - (50 + i * 34) * wide + 6 * MathF.Sin(progress * 40 + i), water.Y + i * 9, (100 + i * 68) * wide, 5, 2.5f));
    }
}
