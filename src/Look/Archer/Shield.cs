using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Appearance of an archer's shield. It looks like folded paper, with a band in the team colour.</summary>
public sealed record Shield(ShieldForm Size, ShieldWear Wear = ShieldWear.Whole)
{
    /// <summary>Number of pieces that a broken shield splits into.</summary>
    public const int PieceCount = 4;

    /// <summary>
    /// Rotation of each piece of a broken shield, in degrees, and its offset from its original position, in head heights. y points down.
    /// </summary>
    private static readonly (float Turn, float X, float Y)[] piecePlacements =
        [(-12, -0.2f, -0.16f), (16, 0.24f, -0.24f), (-26, -0.16f, 0.24f), (30, 0.26f, 0.2f)];

    /// <summary>Half the width and half the height of the shield, in head heights.</summary>
    public (float X, float Y) HalfSize =>
        Size switch { ShieldForm.Small => (0.58f, 0.58f), ShieldForm.Medium => (0.66f, 0.9f), _ => (0.74f, 1.24f) };

    private SKPath Outline(float head, float inset)
    {
        float x = HalfSize.X * head - inset, y = HalfSize.Y * head - inset;
        if (Size == ShieldForm.Small)
            return Disc(default, x);
        if (Size == ShieldForm.Big)
            return Poly(x * 0.5f, P(-x, -y * 0.86f), P(0, -y * 1.06f), P(x, -y * 0.86f), P(x, y), P(-x, y));
        using var b = new SKPathBuilder();
        b.MoveTo(-x, -y * 0.8f);
        b.QuadTo(0, -y * 1.1f, x, -y * 0.8f);
        b.CubicTo(x * 1.06f, y * 0.2f, x * 0.5f, y * 0.74f, 0, y);
        b.CubicTo(-x * 0.5f, y * 0.74f, -x * 1.06f, y * 0.2f, -x, -y * 0.8f);
        b.Close();
        return b.Done();
    }

    public void Draw(Paper p, SKPoint at, float head, int face, Team team, Ailments? ailments = null, float wind = 0)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(face, 1);
        if (ailments is null)
            Draw(p, head, team);
        else
            ailments.Draw(p, () => Outline(head, 0), wind, () => Draw(p, head, team));
        p.Canvas.Restore();
    }

    private void Draw(Paper p, float head, Team team)
    {
        float x = HalfSize.X * head, y = HalfSize.Y * head, r = head * 0.1f;
        if (Wear == ShieldWear.Whole)
            DrawWhole(p, head, team);
        else if (Wear == ShieldWear.Damaged)
        {
            // Cut two holes into the edge and a crack into the top.
            var all = Box(-x * 2, -y * 2, x * 4, y * 4);
            var rest = all.Less(
                Jag(P(x * 0.96f, -y * 0.34f), r * 3.2f, 3), Jag(P(-x * 0.9f, y * 0.3f), r * 2.4f, 5), Crack(x, y, 0.09f * head));
            DrawTorn(p, rest, head, team);
        }
        else
            for (int i = 0; i < PieceCount; i++)
            {
                p.Canvas.Save();
                p.Canvas.Translate(piecePlacements[i].X * head, piecePlacements[i].Y * head);
                p.Canvas.RotateDegrees(piecePlacements[i].Turn);
                DrawTorn(p, GetPieceOutline(i, x, y), head, team);
                p.Canvas.Restore();
            }
    }

    /// <summary>Draws a single piece of the broken shield, at its original position.</summary>
    public void DrawPiece(Paper p, int piece, float head, Team team) => DrawTorn(p, GetPieceOutline(piece, HalfSize.X * head, HalfSize.Y * head), head, team);

    /// <summary>
    /// Draws only the part of the shield inside <paramref name="remainder"/>, with a white edge that looks like torn paper.
    /// </summary>
    private void DrawTorn(Paper p, SKPath remainder, float head, Team team)
    {
        var outline = Outline(head, 0);
        var shape = outline.Intersect(remainder);
        p.Outline(p.Ink, 5, shape);
        p.Fill(p.Ink, shape);
        SKPath tear = Rim(remainder, head * 0.055f);
        var inner = remainder.Less(tear);
        var within = Outline(head, 2.5f);
        var white = tear.Intersect(within).Intersect(remainder);
        p.Canvas.Save();
        p.Canvas.ClipPath(inner, antialias: true);
        DrawWhole(p, head, team);
        p.Canvas.Restore();
        p.Fill(SKColors.White, white);
    }

    private void DrawWhole(Paper p, float head, Team team)
    {
        var edge = Outline(head, 0);
        var face = Outline(head, head * 0.09f);
        var field = Outline(head, head * 0.2f);
        p.Cut(p.Ink, p.World.Tone(1.5f), P(0.5f, -0.8f), 2, edge);
        Icons.DrawFolded(p, Style.Steel, face, 0);
        p.Canvas.Save();
        p.Canvas.ClipPath(field, antialias: true);
        float x = HalfSize.X * head, y = HalfSize.Y * head;
        p.Fill(team.Color, Box(-x, -x * 0.34f, 2 * x, x * 0.68f));
        p.Fill(team.Dark, Box(0, -x * 0.34f, x, x * 0.68f));
        p.Canvas.Restore();
        p.Fill(p.Ink, Disc(default, head * 0.17f));
        p.Fill(Element.Iron.Inner, Disc(P(-head * 0.02f, -head * 0.03f), head * 0.1f));
        if (Size == ShieldForm.Big)
            foreach (int s in new[] { -1, 1 })
            {
                p.Fill(p.Ink, Disc(P(s * x * 0.5f, y * 0.72f), head * 0.05f), Disc(P(s * x * 0.5f, -y * 0.66f), head * 0.05f));
            }
    }

    private static SKPath Jag(SKPoint at, float r, int seed) =>
        Poly(0, [.. Enumerable.Range(0, 11).Select(i => at + Mul(Dir(i * 360 / 11f), r * (0.62f + (i * seed) % 4 * 0.14f)))]);

    private static SKPath Crack(float x, float y, float wide) => Poly(
        0, P(-x * 0.1f - wide, -y * 1.2f), P(-x * 0.24f, -y * 0.62f), P(x * 0.06f, -y * 0.4f), P(-x * 0.16f, -y * 0.02f),
        P(x * 0.16f, -y * 0.34f), P(-x * 0.04f, -y * 0.64f), P(-x * 0.1f + wide * 1.4f, -y * 1.2f));

    private static SKPath GetPieceOutline(int index, float x, float y)
    {
        // A vertical and a horizontal crack that meet in the centre.
        SKPoint top = P(-x * 0.08f, -y * 2);
        SKPoint upper = P(x * 0.1f, -y * 0.4f);
        SKPoint middle = P(-x * 0.08f, 0);
        SKPoint lower = P(x * 0.14f, y * 0.42f);
        SKPoint bottom = P(-x * 0.06f, y * 2);
        SKPoint left = P(-x * 2, y * 0.16f);
        SKPoint innerLeft = P(-x * 0.5f, -y * 0.06f);
        SKPoint right = P(x * 2, -y * 0.02f);
        SKPoint innerRight = P(x * 0.5f, y * 0.16f);
        return index switch
        {
            0 => Poly(0, P(-x * 2, -y * 2), top, upper, middle, innerLeft, left),
            1 => Poly(0, top, P(x * 2, -y * 2), right, innerRight, middle, upper),
            2 => Poly(0, left, innerLeft, middle, lower, bottom, P(-x * 2, y * 2)),
            _ => Poly(0, middle, innerRight, right, P(x * 2, y * 2), bottom, lower),
        };
    }
}
