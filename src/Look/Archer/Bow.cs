using System.Collections.Concurrent;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Renders bows. The item table defines them with straight limbs, which are then bent to match how far the string is pulled. In the table,
/// "string 30 70" means that the limbs lean back by 30 degrees at the string nocks, and that their tips curl forwards again by 70 degrees.
/// </summary>
public static class Bow
{
    /// <summary>Number of steps from an undrawn to a fully drawn bow. The bow's shape is cached for each step.</summary>
    private const int PullSteps = 16;

    /// <summary>Length of a limb, in head heights.</summary>
    private const float LimbLength = 1.34f;

    /// <summary>Position of the string nock along the limb, from 0 (grip) to 1 (tip).</summary>
    private const float Nock = 0.86f;

    /// <summary>Distance between the bow hand and the string hand at full draw, in head heights.</summary>
    private const float FullDrawLength = 1.12f;

    /// <summary>Shape of a bow at a given pull: its bent pieces and the position of its upper string nock.</summary>
    private sealed record State(Piece[] Pieces, SKPoint Nock);
    private static readonly ConcurrentDictionary<(Item, int), State> cachedStates = new();

    /// <summary>
    /// Renders the bowstring, from the nocks to the archer's fingers. Call this before drawing the body, and <see cref="Draw"/> after it.
    /// </summary>
    /// <inheritdoc cref="Draw"/>
    public static void DrawString(Paper p, Item bow, SKPoint hand, float head, int face, float angle, float pull) =>
        DrawAtHand(p, hand, head, face, angle, () =>
    {
        SKPoint up = GetState(bow, pull).Nock;
        SKPoint fingers = P(-GetStringDistance(pull, GetState(bow, 0).Nock.X), 0);
        foreach (SKPoint nock in new[] { up, P(up.X, -up.Y) })
            p.Line(nock, fingers, 2 * Item.UnitsPerHead / head, p.Ink);
    });

    /// <summary>Renders a bow without its string.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="bow">An item of the kind <see cref="ItemKind.Bow"/>.</param>
    /// <param name="hand">Position of the hand that holds the bow.</param>
    /// <param name="head">Height of the archer's head, in canvas units.</param>
    /// <param name="face">1 if the archer faces right, -1 if left.</param>
    /// <param name="angle">Aiming direction, in degrees: 0 is straight ahead and 90 is up.</param>
    /// <param name="pull">How far the string is pulled, from 0 to 1.</param>
    public static void Draw(Paper p, Item bow, SKPoint hand, float head, int face, float angle, float pull) =>
        DrawAtHand(p, hand, head, face, angle, () =>
    {
        var pieces = GetState(bow, pull).Pieces;
        foreach (var piece in pieces)
            piece.DrawEdge(p);
        foreach (var piece in pieces)
            piece.Draw(p);
    });

    /// <summary>
    /// Calls <paramref name="draw"/> with the canvas origin at the bow hand and the x axis along the arrow. One unit is a hundredth of a
    /// head height.
    /// </summary>
    private static void DrawAtHand(Paper p, SKPoint hand, float head, int face, float angle, Action draw)
    {
        p.Canvas.Save();
        p.Canvas.Translate(hand.X, hand.Y);
        p.Canvas.Scale(face * head / Item.UnitsPerHead, head / Item.UnitsPerHead);
        p.Canvas.RotateDegrees(-angle);
        draw();
        p.Canvas.Restore();
    }

    /// <summary>Returns the distance between the bow hand and the centre of the string, in hundredths of a head height.</summary>
    private static float GetStringDistance(float pull, float restX) => Lerp(-restX, FullDrawLength * Item.UnitsPerHead, pull);

    private static State GetState(Item bow, float pull) =>
        cachedStates.GetOrAdd((bow, (int)MathF.Round(Math.Clamp(pull, 0, 1) * PullSteps)), key => PathArena.Keep(() => Make(key.Item1, key.Item2)));

    /// <summary>
    /// Computes and caches all shapes of a bow in the background. Call this as soon as an archer receives the bow. Otherwise, each shape
    /// costs 2 ms when it is first drawn.
    /// </summary>
    public static void Prepare(Item bow)
    {
        if (!cachedStates.ContainsKey((bow, PullSteps)))
            Task.Run(() => Parallel.For(0, PullSteps + 1, step => GetState(bow, step / (float)PullSteps)));
    }

    private static State Make(Item bow, int step)
    {
        var n = bow.BowString!.Numbers;
        float belly = n[0], curl = n[1];
        float pull = step / (float)PullSteps;

        // The string can't stretch, so search for the additional bend, in degrees, at which it just reaches the fingers.
        SKPoint rest = GetLimbCurve(belly, curl, 0)(Nock);
        float low = 0, high = 120;
        for (int i = 0; i < 24 && step > 0; i++)
        {
            float mid = (low + high) / 2;
            SKPoint tip = GetLimbCurve(belly, curl, mid)(Nock);
            if ((tip - P(-GetStringDistance(pull, rest.X * Item.UnitsPerHead) / Item.UnitsPerHead, 0)).Length > -rest.Y)
                low = mid;
            else
                high = mid;
        }

        var line = GetLimbCurve(belly, curl, low);
        SKPoint Bend(SKPoint q)
        {
            q = Mul(q, 1 / Item.UnitsPerHead);
            float along = MathF.Abs(q.Y) / LimbLength;
            SKPoint c = line(along), d = line(along + 0.02f) - line(along - 0.02f);
            d = Mul(d, 1 / d.Length);
            SKPoint to = c + P(-d.Y * q.X, d.X * q.X);
            return P(to.X * Item.UnitsPerHead, to.Y * Item.UnitsPerHead * (q.Y > 0 ? -1 : 1));
        }

        Piece[] pieces = [.. bow.GetPieces(1).Select(x => x.Transform(Bend))];
        return new(pieces, Mul(line(Nock), Item.UnitsPerHead));
    }

    /// <summary>
    /// Returns a function for the centre line of the upper limb. It converts a position along the limb, from 0 (grip) to 1 (tip), to a
    /// point relative to the bow hand, in head heights.
    /// </summary>
    /// <param name="belly">How far the limb leans back at the nock, in degrees.</param>
    /// <param name="curl">How far the tip of the limb curls forwards again, in degrees.</param>
    /// <param name="extraBend">Additional bend at the tip of the limb, in degrees, caused by drawing the string.</param>
    private static Func<float, SKPoint> GetLimbCurve(float belly, float curl, float extraBend)
    {
        const int n = 60;
        var at = new SKPoint[n + 1];
        for (int i = 1; i <= n; i++)
        {
            float s = i / (float)n;
            float lean = belly * MathF.Sin(MathF.Min(s / Nock, 1) * MathF.PI / 2) - curl * Engine.Ease.Smooth(Math.Clamp((s - 0.68f) / 0.32f, 0, 1))
                + extraBend * s * s;
            at[i] = at[i - 1] + Mul(Dir(90 + lean), LimbLength / n);
        }

        return s =>
        {
            float k = s * n;
            int i = Math.Clamp((int)MathF.Floor(k), 0, n - 1);
            return at[i] + Mul(at[i + 1] - at[i], k - i);
        };
    }
}
