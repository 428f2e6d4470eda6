using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>The volcano's dragon at a moment of its flight. Angles are in radians.</summary>
/// <param name="At">Position of the chest, in canvas units.</param>
/// <param name="Forward">Flight direction, as a unit vector.</param>
/// <param name="Face">Direction in which the dragon crosses the sky: 1 for right, -1 for left.</param>
/// <param name="Time">Time in seconds, which moves the tail.</param>
internal sealed record DragonPose(SKPoint At, SKPoint Forward, int Face, float Time)
{
    /// <summary>Length from the chest to the back of the head, in canvas units.</summary>
    private const float Size = 112;

    /// <summary>How much the body bends towards the belly, per canvas unit of its length.</summary>
    public float Bend { get; init; }

    /// <summary>How far the wings are raised. 0 is level.</summary>
    public float WingAngle { get; init; }

    /// <summary>How far the wings are folded back towards the tail.</summary>
    public float WingFold { get; init; }

    /// <summary>Rotation about the length of the body.</summary>
    public float Roll { get; init; }

    public void Draw(Paper p)
    {
        PaperWorld w = p.World;
        SKPoint light = p.Light(At);
        // Nearness is 1 if the wing points towards the viewer, and -1 if it points away.
        var wings = new (float X, float Length, float Angle, float Nearness)[]
        {
            (0.2f, 0.9f, WingAngle - Roll, -MathF.Cos(WingAngle - Roll)), (0, 1, WingAngle + Roll, MathF.Cos(WingAngle + Roll)),
        };

        DrawWings(inFront: false);
        p.Cut(w.Tone(3.7f), w.Tone(1), light, 2, GetBody());
        DrawWings(inFront: true);
        p.Fill(w.Tone(0.4f), Disc(On(0.98f, -0.33f), 0.025f * Size * MathF.Abs(MathF.Cos(Roll))));

        void DrawWings(bool inFront)
        {
            foreach (var (x, length, angle, nearness) in wings)
                if (nearness > 0 == inFront)
                    p.Cut(w.Tone(Lerp(3, 3.7f, Math.Clamp(0.5f + 2 * nearness, 0, 1))), w.Tone(1), light, 2, GetWing(x, length, MathF.Sin(angle)));
        }
    }

    /// <summary>Returns the outline of a wing.</summary>
    /// <param name="x">Position of the wing along the body.</param>
    /// <param name="length">Length of the wing.</param>
    /// <param name="lift">How high the tip is above the body, relative to the length. Negative values are below the body.</param>
    private SKPath GetWing(float x, float length, float lift)
    {
        var (sin, cos) = MathF.SinCos(WingFold);
        SKPoint Root(float dx, float dy) => On(x + dx, 0, -dy * lift);
        SKPoint Tip(float dx, float dy) => Root((dx * cos - dy * sin) * length, 0.1f + (dy * cos + dx * sin) * length);

        using var b = new SKPathBuilder();
        b.MoveTo(Root(0.12f, 0.04f));
        b.QuadTo(Tip(0.2f, 0.5f), Tip(0, 0.86f));
        b.QuadTo(Tip(-0.1f, 1.1f), Tip(-0.42f, 1.24f));
        b.QuadTo(Tip(-0.42f, 0.86f), Tip(-0.86f, 0.92f));
        b.QuadTo(Tip(-0.66f, 0.56f), Tip(-1.02f, 0.42f));
        b.QuadTo(Tip(-0.6f, 0.24f), Root(-0.44f, -0.02f));
        b.Close();
        return b.Done();
    }

    /// <summary>Returns the outlines of the body, the head, the horns, the tip of the tail and the legs.</summary>
    private SKPath[] GetBody()
    {
        SKPoint Tail(float x, float y) => On(x, y - 0.05f * x * MathF.Sin(Time * 2.6f + 2 * MathF.Max(x, -1.5f)));
        SKPath Horn(float x, float y, float dx, float dy) => Poly(0, On(x, y - 0.05f), On(x + dx, y + dy), On(x + 0.02f, y + 0.06f));
        SKPath Stroke(SKPoint[] line, params float[] widths) => Brush(line, [.. widths.Select(width => width * Size)]);
        return
        [
            Stroke(
                [
                    Tail(-1.5f, -0.12f), Tail(-1.15f, 0.1f), Tail(-0.75f, 0.1f), On(-0.3f, 0), On(0.1f, 0.02f), On(0.42f, -0.04f),
                    On(0.62f, -0.24f), On(0.86f, -0.3f),
                ],
                0.02f, 0.05f, 0.12f, 0.24f, 0.3f, 0.19f, 0.12f, 0.13f),
            Poly(
                0.03f * Size, On(0.78f, -0.3f, -0.1f), On(0.97f, -0.31f, -0.09f), On(1.2f, -0.25f, -0.03f), On(1.2f, -0.25f, 0.03f),
                On(0.97f, -0.31f, 0.09f), On(0.78f, -0.3f, 0.1f)),
            Horn(0.84f, -0.36f, -0.26f, -0.14f), Horn(0.78f, -0.32f, -0.24f, -0.04f),
            Poly(0, Tail(-1.46f, -0.1f), Tail(-1.72f, -0.32f), Tail(-1.58f, -0.06f), Tail(-1.76f, 0.06f)),
            Stroke([On(-0.24f, 0.08f), On(-0.36f, 0.22f), On(-0.56f, 0.2f)], 0.12f, 0.08f, 0.03f),
            Stroke([On(0.16f, 0.1f), On(0.1f, 0.24f), On(-0.06f, 0.26f)], 0.1f, 0.07f, 0.03f),
        ];
    }

    /// <summary>Converts a point on the dragon to canvas coordinates. All distances are relative to <see cref="Size"/>.</summary>
    /// <param name="x">Distance from the chest along the body, towards the head.</param>
    /// <param name="y">Distance from the centre line of the body towards the belly. A roll moves this point round the body.</param>
    /// <param name="down">Further distance in the same direction, which a roll doesn't change.</param>
    private SKPoint On(float x, float y, float down = 0)
    {
        float bend = MathF.Tanh(Bend * Size), across = y * MathF.Cos(Roll) + down;
        var (sin, cos) = MathF.SinCos(bend * x);
        SKPoint spine = MathF.Abs(bend) < 0.001f ? P(x, 0) : P(sin / bend, (1 - cos) / bend);
        SKPoint own = Mul(spine + P(-sin * across, cos * across), Size);
        return At + Mul(Forward, own.X) + Mul(P(-Forward.Y * Face, Forward.X * Face), own.Y);
    }
}
