using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the transition between two pages: a curtain of overlapping sheets of cloth, which closes and opens like an iris.
/// </summary>
public static class Curtain
{
    private const int SheetCount = 5;

    /// <summary>Distance between the edges of neighbouring sheets while the curtain is closed, in canvas units.</summary>
    private const float SheetDistance = 170;

    /// <summary>Offset of the control point that curves each side of the opening outwards, as a fraction of the side's length.</summary>
    private const float Slack = 0.16f;

    /// <summary>Draws the curtain with its opening. Fast enough to call every frame.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="lamp">Centre of the opening.</param>
    /// <param name="reach">Distance from the centre of the opening to the farthest corner of the screen, in canvas units.</param>
    /// <param name="opening">How far the curtain is open, from 0 (closed) to 1.</param>
    public static void Draw(Paper p, SKPoint lamp, float reach, float opening)
    {
        for (int i = 0; i < SheetCount; i++)
        {
            float tone = 4.6f + i * 0.72f;
            float visibleRadius = i < SheetCount - 1 ? GetRadius(reach, opening, i + 1) : reach;
            using var all = new SKAutoCanvasRestore(p.Canvas);

            // The next sheet covers the rest.
            p.Canvas.ClipRect(SKRect.Create(lamp.X - visibleRadius, lamp.Y - visibleRadius, 2 * visibleRadius, 2 * visibleRadius));
            Cover(p.Ink.WithAlpha(26), 16);
            Cover(p.Ink.WithAlpha(30), 8);
            Cover(p.World.Tone(tone - 1.3f), 2.5f);
            Cover(p.World.Tone(tone), 0);

            void Cover(SKColor color, float overhang) => p.Fill(color, GetOpening(lamp, GetRadius(reach, opening, i) - overhang, opening, i, outside: true));
        }
    }

    /// <summary>
    /// Draws the edge of the opening that is cut into a full-screen page during a transition. Draw the shadow before the page, and the lit
    /// edge after it.
    /// </summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="opening">Outline of the opening, from <see cref="GetOpening(SKPoint, float, float)"/>.</param>
    /// <param name="isShadow">Whether to draw the shadow rather than the lit edge.</param>
    public static void DrawEdge(Paper p, SKPath opening, bool isShadow)
    {
        if (isShadow) DrawShadow(p, opening);
        else p.Outline(p.World.Tone(1.5f), 2.5f, opening);
    }

    /// <summary>Returns the outline of the opening to cut into a full-screen page during a transition.</summary>
    /// <inheritdoc cref="Draw"/>
    public static SKPath GetOpening(SKPoint lamp, float reach, float opening) => GetOpening(lamp, GetRadius(reach, opening, 0), opening, 0, outside: false);

    /// <summary>Draws the loading icon: an archer's head that hops on a dark disc with a radius of 60 canvas units.</summary>
    public static void DrawLoadingIcon(Paper p, SKPoint at, float seconds)
    {
        float hop = MathF.Abs(MathF.Sin(seconds * 4)), lean = MathF.Sin(seconds * 2) * 0.5f;
        SKPoint head = at + P(0, 14 - hop * 16);
        bool blinks = seconds % 2.6f < 0.1f;
        p.Fill(p.World.Tone(7.6f), Disc(at, 60));
        p.Fill(p.World.Tone(0), Drop(head, 25, lean));
        foreach (float eye in new[] { -0.1f, 0.42f })
            p.Fill(p.World.Tone(7.6f), Disc(head + P(eye * 25, 0), 4, blinks ? 1 : 8));
    }

    /// <summary>
    /// Draws the shadow that a page casts around its opening, as two strokes. The page then covers the outer half of each stroke.
    /// </summary>
    private static void DrawShadow(Paper p, SKPath opening)
    {
        p.Outline(p.Ink.WithAlpha(26), 30, opening);
        p.Outline(p.Ink.WithAlpha(30), 14, opening);
    }

    /// <summary>
    /// Returns the distance from the centre of the opening to the edge of a sheet. When the curtain is fully open, all edges are just
    /// outside the screen.
    /// </summary>
    private static float GetRadius(float reach, float opening, int sheet) => Lerp(sheet * SheetDistance, reach * (1.1f + 0.15f * sheet), opening);

    /// <summary>
    /// Returns the opening in a sheet, or the area around it if <paramref name="outside"/> is true. The sides of the opening are curved,
    /// like the edge of stretched cloth.
    /// </summary>
    private static SKPath GetOpening(SKPoint lamp, float radius, float opening, int sheet, bool outside)
    {
        int n = 7 + sheet % 3;
        float startAngle = 90 + sheet * 47 - opening * 40;

        // Skia only lets the graphics card fill the sheet directly if its outline has few points and goes slightly beyond a full circle.
        // Rings, strokes and shapes that are known to be convex would be uploaded as full-screen images, many of them every frame.
        float fullTurn = outside ? 360.1f : 360;
        radius = MathF.Max(0, radius);
        using var b = new SKPathBuilder { FillType = outside ? SKPathFillType.InverseWinding : SKPathFillType.Winding };
        SKPoint at = lamp + Mul(Dir(startAngle), radius);
        b.MoveTo(at);
        for (int i = 1; i <= n; i++)
        {
            SKPoint next = lamp + Mul(Dir(startAngle - i * fullTurn / n), radius);
            SKPoint side = next - at;
            b.QuadTo(Mid(at, next) + Mul(P(side.Y, -side.X), Slack), next);
            at = next;
        }
        if (!outside) b.Close();
        return b.Done();
    }
}
