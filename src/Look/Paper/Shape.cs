using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Creates and combines the basic outlines that all drawings are made of. y points down, as on the canvas.</summary>
public static class Shape
{
    public static SKPoint P(float x, float y) => new(x, y);

    /// <summary>Returns the unit vector for an angle in degrees: 0 is right and 90 is up.</summary>
    public static SKPoint Dir(float degrees) => new(MathF.Cos(degrees * MathF.PI / 180), -MathF.Sin(degrees * MathF.PI / 180));

    public static SKPoint Mul(SKPoint p, float f) => new(p.X * f, p.Y * f);
    public static SKPoint Mid(SKPoint a, SKPoint b) => new((a.X + b.X) / 2, (a.Y + b.Y) / 2);
    public static SKPoint Mix(SKPoint a, SKPoint b, float t) => new(a.X + (b.X - a.X) * t, a.Y + (b.Y - a.Y) * t);
    public static float Lerp(float a, float b, float t) => a + (b - a) * t;

    /// <summary>Creates a polygon with rounded corners.</summary>
    /// <param name="radius">Corner radius. It is reduced where the sides are too short.</param>
    /// <param name="pts">Corners of the polygon.</param>
    public static SKPath Poly(float radius, params SKPoint[] pts)
    {
        using var b = new SKPathBuilder();
        int n = pts.Length;
        b.MoveTo(Mid(pts[n - 1], pts[0]));
        for (int i = 0; i < n; i++)
        {
            SKPoint before = pts[(i + n - 1) % n], at = pts[i], after = pts[(i + 1) % n];
            SKPoint u = at - before;
            SKPoint v = after - at;
            float turn = MathF.Abs(MathF.Atan2(u.X * v.Y - u.Y * v.X, u.X * v.X + u.Y * v.Y));
            float maxRadius = turn < 0.01f ? 0 : MathF.Min(u.Length, v.Length) / 2 / MathF.Tan(turn / 2);
            b.ArcTo(at, Mid(at, after), MathF.Min(radius, maxRadius));
            b.LineTo(Mid(at, after));
        }
        b.Close();
        return b.Done();
    }

    /// <summary>Creates a star.</summary>
    /// <param name="at">Centre of the star.</param>
    /// <param name="tips">Number of tips.</param>
    /// <param name="outer">Distance from the centre to the tips.</param>
    /// <param name="inner">Distance from the centre to the inner corners between the tips.</param>
    /// <param name="turn">Direction of the first tip, in degrees: 0 is right and 90 is up.</param>
    /// <param name="radius">Corner radius.</param>
    public static SKPath Star(SKPoint at, int tips, float outer, float inner, float turn = 90, float radius = 0) =>
        Poly(radius, [.. Enumerable.Range(0, 2 * tips).Select(i => at + Mul(Dir(turn + i * 180f / tips), i % 2 == 0 ? outer : inner))]);

    /// <summary>Creates a rectangle from its top left corner and size, with rounded corners if <paramref name="radius"/> isn't 0.</summary>
    public static SKPath Box(float x, float y, float w, float h, float radius = 0)
    {
        using var b = new SKPathBuilder();
        b.AddRoundRect(SKRect.Create(x, y, w, h), radius, radius);
        return b.Done();
    }

    /// <summary>Creates a circle, or an ellipse if <paramref name="ry"/> isn't 0.</summary>
    public static SKPath Disc(SKPoint at, float rx, float ry = 0)
    {
        using var b = new SKPathBuilder();
        b.AddOval(new(at.X - rx, at.Y - (ry > 0 ? ry : rx), at.X + rx, at.Y + (ry > 0 ? ry : rx)));
        return b.Done();
    }

    /// <summary>Creates a smooth stroke with round ends and varying width, used for bows, roots and similar shapes.</summary>
    /// <param name="line">Points on the centre line of the stroke.</param>
    /// <param name="widths">At least two widths, evenly spaced along the stroke.</param>
    public static SKPath Brush(SKPoint[] line, params float[] widths)
    {
        int cap = 8 + (int)(widths.Max() / 8);              // points in each round end
        var pts = Smooth(line, cap + 2);
        int n = pts.Length;
        var outline = new SKPoint[2 * (n + cap)];           // the start, one side, the end, and the other side back

        float Half(float along)
        {
            float t = along * (widths.Length - 1);
            int k = Math.Min((int)t, widths.Length - 2);
            return Lerp(widths[k], widths[k + 1], Engine.Ease.Smooth(t - k)) / 2;
        }

        for (int i = 0; i < n; i++)
        {
            SKPoint d = pts[Math.Min(i + 1, n - 1)] - pts[Math.Max(i - 1, 0)];
            float half = Half(i / (n - 1f));
            float angle = MathF.Atan2(d.Y, d.X);
            SKPoint Around(float turn) => pts[i] + P(MathF.Cos(angle + turn * MathF.PI) * half, MathF.Sin(angle + turn * MathF.PI) * half);
            outline[cap + i] = Around(-0.5f);
            outline[^(i + 1)] = Around(0.5f);

            if (i == 0)
                for (int s = 0; s < cap; s++)
                    outline[s] = Around(0.5f + (s + 1f) / (cap + 1));
            if (i == n - 1)
                for (int s = 0; s < cap; s++)
                    outline[n + cap + s] = Around(-0.5f + (s + 1f) / (cap + 1));
        }

        using var b = new SKPathBuilder { FillType = SKPathFillType.Winding };
        b.AddPoly(outline);
        for (int j = 1; j < line.Length - 1; j++)
            b.AddCircle(line[j].X, line[j].Y, Half(j / (line.Length - 1f)), SKPathDirection.Clockwise); // keeps sharp bends round
        return b.Done();
    }

    /// <summary>Creates the outline of an arm, a leg or a torso, with round ends and smoothly bent joints.</summary>
    /// <param name="joints">Positions of the joints, including both ends.</param>
    /// <param name="widths">Width at each joint.</param>
    public static SKPath Limb(SKPoint[] joints, params float[] widths)
    {
        const int steps = 8;
        const float corner = 0.38f;                         // fraction of a bone that is bent on each side of a joint
        int n = steps * (joints.Length - 1) + 1;

        SKPoint Along(float t)
        {
            int near = (int)MathF.Round(t);
            int bone = Math.Min((int)t, joints.Length - 2);
            if (near == 0 || near == joints.Length - 1 || MathF.Abs(t - near) > corner)
                return Mix(joints[bone], joints[bone + 1], t - bone);

            float u = (t - near + corner) / (2 * corner);
            SKPoint joint = joints[near];
            SKPoint a = Mix(joint, joints[near - 1], corner);
            SKPoint b = Mix(joint, joints[near + 1], corner);
            return Mix(Mix(a, joint, u), Mix(joint, b, u), u);
        }

        using var path = new SKPathBuilder { FillType = SKPathFillType.Winding };
        var edge = new SKPoint[2 * n];
        for (int k = 0; k < n; k++)
        {
            float t = k / (float)steps;
            int bone = Math.Min((int)t, joints.Length - 2);
            float half = Lerp(widths[bone], widths[bone + 1], t - bone) / 2;

            SKPoint at = Along(t);
            SKPoint d = Along(MathF.Min(t + 0.04f, joints.Length - 1)) - Along(MathF.Max(t - 0.04f, 0));
            SKPoint side = Mul(P(-d.Y, d.X), half / MathF.Max(d.Length, 0.001f));
            edge[k] = at - side;
            edge[2 * n - 1 - k] = at + side;
            if (k % steps == 0)
                path.AddCircle(at.X, at.Y, half, SKPathDirection.Clockwise);
        }

        path.AddPoly(edge);
        return path.Done();
    }

    /// <summary>Creates a strip of cloth along a smooth line.</summary>
    /// <param name="line">Points on the centre line of the strip.</param>
    /// <param name="startWidth">Width at the start.</param>
    /// <param name="endWidth">Width at the end.</param>
    /// <param name="notch">Depth of the notch at the end. 0 makes a straight end.</param>
    public static SKPath Ribbon(SKPoint[] line, float startWidth, float endWidth, float notch)
    {
        var pts = Smooth(line, 10);
        int n = pts.Length;
        var a = new SKPoint[n];
        var b = new SKPoint[n];
        SKPoint d = default;
        for (int i = 0; i < n; i++)
        {
            d = pts[Math.Min(i + 1, n - 1)] - pts[Math.Max(i - 1, 0)];
            d = Mul(d, 1 / d.Length);
            float half = Lerp(startWidth, endWidth, i / (n - 1f)) / 2;
            a[i] = pts[i] + P(-d.Y * half, d.X * half);
            b[n - 1 - i] = pts[i] - P(-d.Y * half, d.X * half);
        }

        using var path = new SKPathBuilder();
        path.AddPoly([.. a, pts[^1] - Mul(d, notch), .. b]);
        return path.Done();
    }

    /// <summary>Returns a smooth curve through the given points, as a polyline. Two points are returned unchanged.</summary>
    /// <param name="p">Points on the line.</param>
    /// <param name="steps">Number of segments between two neighbouring points.</param>
    public static SKPoint[] Smooth(SKPoint[] p, int steps)
    {
        if (p.Length == 2)
            return p;
        var list = new List<SKPoint>();
        for (int i = 0; i < p.Length - 1; i++)
        {
            SKPoint a = p[Math.Max(i - 1, 0)], b = p[i], c = p[i + 1], d = p[Math.Min(i + 2, p.Length - 1)];
            for (int s = 0; s < steps; s++)
            {
                float t = s / (float)steps;
                float t2 = t * t;
                float t3 = t2 * t;
                list.Add(new(
                    0.5f * (2 * b.X + (c.X - a.X) * t + (2 * a.X - 5 * b.X + 4 * c.X - d.X) * t2 + (3 * b.X - a.X - 3 * c.X + d.X) * t3),
                    0.5f * (2 * b.Y + (c.Y - a.Y) * t + (2 * a.Y - 5 * b.Y + 4 * c.Y - d.Y) * t2 + (3 * b.Y - a.Y - 3 * c.Y + d.Y) * t3)));
            }
        }
        list.Add(p[^1]);
        return [.. list];
    }

    /// <summary>Creates a spike with a broad base and a curved tip, used for thorns, roofs, rocks and flames.</summary>
    /// <param name="bottom">Centre of the base.</param>
    /// <param name="w">Width of the base.</param>
    /// <param name="h">Height of the spike.</param>
    /// <param name="lean">Horizontal offset of the tip.</param>
    /// <param name="bulge">How far the sides bulge, as a fraction of the width. Above 0, the base is rounded as well.</param>
    public static SKPath Thorn(SKPoint bottom, float w, float h, float lean, float bulge = 0)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(bottom + P(-w / 2, 0));
        b.CubicTo(bottom + P(-w / 2 - bulge * w, -h * 0.4f), bottom + P(lean * 0.1f - w * 0.16f, -h * 0.62f), bottom + P(lean, -h));
        b.CubicTo(bottom + P(lean * 0.3f + w * 0.14f, -h * 0.76f), bottom + P(w / 2 + bulge * w, -h * 0.42f), bottom + P(w / 2, 0));
        if (bulge > 0)
            b.CubicTo(bottom + P(w * 0.36f, h * 0.13f), bottom + P(-w * 0.36f, h * 0.13f), bottom + P(-w / 2, 0));
        b.Close();
        return b.Done();
    }

    /// <summary>Creates a teardrop: a disc with a tip at the top. The archers' heads have this shape.</summary>
    /// <param name="at">Centre of the disc.</param>
    /// <param name="r">Radius of the disc. The tip is 1.9 radii above the centre.</param>
    /// <param name="lean">Horizontal offset of the tip, in radii.</param>
    /// <param name="turn">Clockwise rotation about the centre, in degrees.</param>
    public static SKPath Drop(SKPoint at, float r, float lean, float turn = 0)
    {
        SKPoint On(float x, float y) => P(x * r, -y * r);
        using var b = new SKPathBuilder();
        b.MoveTo(On(-0.978f, 0.208f));
        b.CubicTo(On(-0.84f, 0.88f), On(-0.32f, 1.24f), On(lean - 0.12f, 1.9f));
        b.CubicTo(On(0.24f + lean * 0.24f, 1.72f), On(0.54f, 1.11f), On(0.882f, 0.47f));
        b.ArcTo(new SKRect(-r, -r, r, r), -28, 220, false);
        b.Close();
        var path = b.Done();
        return Moved(path, at, turn);
    }

    /// <summary>Creates a rectangle with a semicircular top, such as a gate, a window or the arch of a bridge.</summary>
    /// <param name="x">Horizontal centre.</param>
    /// <param name="bottom">Vertical position of the bottom edge.</param>
    /// <param name="w">Width.</param>
    /// <param name="h">Height, including the semicircle.</param>
    public static SKPath Arch(float x, float bottom, float w, float h)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(x - w / 2, bottom);
        b.LineTo(x - w / 2, bottom - h + w / 2);
        b.ArcTo(SKRect.Create(x - w / 2, bottom - h, w, w), 180, 180, false);
        b.LineTo(x + w / 2, bottom);
        b.Close();
        return b.Done();
    }

    /// <summary>Returns a copy of a shape, rotated about the origin and then moved.</summary>
    /// <param name="shape">The original shape.</param>
    /// <param name="to">New position of the origin.</param>
    /// <param name="turn">Clockwise rotation, in degrees.</param>
    public static SKPath Moved(SKPath shape, SKPoint to, float turn) =>
        Moved(shape, SKMatrix.CreateRotationDegrees(turn).PostConcat(SKMatrix.CreateTranslation(to.X, to.Y)));

    /// <summary>Returns a transformed copy of a shape.</summary>
    public static SKPath Moved(SKPath shape, SKMatrix m)
    {
        using var b = new SKPathBuilder { FillType = shape.FillType };
        b.AddPath(shape, in m);
        return b.Done();
    }

    /// <summary>
    /// Returns the finished outline of a path builder. Use this rather than <see cref="SKPathBuilder.Detach"/>, so that
    /// <see cref="PathArena"/> frees the outline.
    /// </summary>
    public static SKPath Done(this SKPathBuilder b) => PathArena.Collect(b.Detach());

    /// <summary>Returns a shape with the given holes cut out.</summary>
    public static SKPath Less(this SKPath from, params SKPath[] holes) => holes.Aggregate(from, (a, b) => Op(a, b, SKPathOp.Difference));

    /// <summary>Returns the union of two shapes.</summary>
    public static SKPath With(this SKPath a, SKPath b) => Op(a, b, SKPathOp.Union);

    /// <summary>Returns the intersection of two shapes.</summary>
    public static SKPath Intersect(this SKPath a, SKPath b) => Op(a, b, SKPathOp.Intersect);

    private static SKPath Op(SKPath a, SKPath b, SKPathOp operation) => PathArena.Collect(a.Op(b, operation)!);

    /// <summary>Returns a shape enlarged by a margin on all sides.</summary>
    public static SKPath Grow(SKPath shape, float margin) => shape.With(Rim(shape, margin));

    /// <summary>Returns the area that a pen covers when it traces the outline of a shape.</summary>
    /// <param name="shape">The shape.</param>
    /// <param name="halfWidth">Width of the strip on each side of the outline.</param>
    /// <param name="roundEnds">Whether open lines get round ends.</param>
    public static SKPath Rim(SKPath shape, float halfWidth, bool roundEnds = false)
    {
        using var pen = new SKPaint
        {
            IsStroke = true,
            StrokeWidth = halfWidth * 2,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeCap = roundEnds ? SKStrokeCap.Round : SKStrokeCap.Butt
        };
        return PathArena.Collect(pen.GetFillPath(shape)!);
    }

    /// <summary>Returns a copy of a shape, distorted by moving every point of its outline.</summary>
    /// <param name="shape">The shape to distort.</param>
    /// <param name="step">Approximate distance between the points of the new outline.</param>
    /// <param name="move">Returns the new position of a point.</param>
    public static SKPath Warp(SKPath shape, float step, Func<SKPoint, SKPoint> move)
    {
        using var b = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        using var measure = new SKPathMeasure(shape, true, 10);
        do
        {
            int n = Math.Max(8, (int)(measure.Length / step));
            if (measure.Length > 0)
                b.AddPoly([.. Enumerable.Range(0, n).Select(i => move(measure.GetPosition(measure.Length * i / n)))]);
        } while (measure.NextContour());
        return b.Done();
    }

    /// <summary>Removes the small loops from an outline that crosses itself, by keeping only its longest contour.</summary>
    public static SKPath LongestContour(SKPath outline)
    {
        using var simple = outline.Simplify()!;
        using var measure = new SKPathMeasure(simple, true);
        SKPath? best = null;
        float maxLength = 0;
        do
        {
            if (measure.Length <= maxLength)
                continue;
            using var b = new SKPathBuilder();
            if (!measure.GetSegment(0, measure.Length, b, true))
                continue;
            b.Close();

            best = b.Done();
            maxLength = measure.Length;
        } while (measure.NextContour());
        return best ?? outline;
    }

    /// <summary>Returns the union of several shapes. Slower than <see cref="Join"/>, but also correct for shapes with holes.</summary>
    public static SKPath Unite(params SKPath[] parts) => parts.Aggregate((a, b) => a.With(b));

    /// <summary>
    /// Combines shapes into a single path without merging their outlines. Faster than <see cref="Unite"/>, but holes may be filled, and a
    /// mirrored shape leaves a gap where it overlaps another one.
    /// </summary>
    public static SKPath Join(params SKPath[] parts)
    {
        using var b = new SKPathBuilder { FillType = SKPathFillType.Winding };
        foreach (var p in parts)
            b.AddPath(p);
        return b.Done();
    }
}
