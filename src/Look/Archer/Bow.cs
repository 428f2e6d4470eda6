using System.Collections.Concurrent;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Bows are cut straight, the upper limb standing on the hand; the string bends them. In the table, "string 30 70" says that the limbs lean
/// back by 30 degrees at the nocks and that the ends turn 70 forwards again.
/// </summary>
public static class Bow
{
    private const int Steps = 16;                                    // a bow is kept in this many states of pull
    private const float Limb = 1.34f, Nock = 0.86f, Reach = 1.12f;   // heads; part of the limb; heads from hand to hand at full draw

    private sealed record State(Piece[] Pieces, SKPoint Nock);
    private static readonly ConcurrentDictionary<(Item, int), State> kept = new();

    public static void DrawString(Paper p, Item bow, SKPoint hand, float head, int face, float aim, float pull) =>
        Place(p, hand, head, face, aim, () =>
    {
        SKPoint up = At(bow, pull).Nock, fingers = P(-Pulled(pull, At(bow, 0).Nock.X), 0);
        foreach (SKPoint nock in new[] { up, P(up.X, -up.Y) })
            p.Line(nock, fingers, 2 * Item.Scale / head, p.Ink);
    });

    /// <summary><paramref name="pull"/> from 0 to 1.</summary>
    public static void Draw(Paper p, Item bow, SKPoint hand, float head, int face, float aim, float pull) =>
        Place(p, hand, head, face, aim, () =>
    {
        var pieces = At(bow, pull).Pieces;
        foreach (var piece in pieces)
            piece.DrawEdge(p);
        foreach (var piece in pieces)
            piece.Draw(p);
    });

    private static void Place(Paper p, SKPoint hand, float head, int face, float aim, Action draw)
    {
        p.Canvas.Save();
        p.Canvas.Translate(hand.X, hand.Y);
        p.Canvas.Scale(face * head / Item.Scale, head / Item.Scale);
        p.Canvas.RotateDegrees(-aim);
        draw();
        p.Canvas.Restore();
    }

    private static float Pulled(float pull, float restX) => Lerp(-restX, Reach * Item.Scale, pull);

    private static State At(Item bow, float pull) =>
        kept.GetOrAdd((bow, (int)MathF.Round(Math.Clamp(pull, 0, 1) * Steps)), key => PathArena.Keep(() => Make(key.Item1, key.Item2)));

    /// <summary>Has other threads bend a bow in all its states, 2 ms each: when somebody takes it, not at his first shot.</summary>
    public static void Prepare(Item bow)
    {
        if (!kept.ContainsKey((bow, Steps))) Task.Run(() => Parallel.For(0, Steps + 1, step => At(bow, step / (float)Steps)));
    }

    private static State Make(Item bow, int step)
    {
        var n = bow.String!.Numbers;
        float belly = n[0], curl = n[1], pull = step / (float)Steps;

        // The string keeps its length: more bend until it reaches the fingers.
        SKPoint rest = Line(belly, curl, 0)(Nock);
        float low = 0, high = 120;
        for (int i = 0; i < 24 && step > 0; i++)
        {
            float mid = (low + high) / 2;
            SKPoint tip = Line(belly, curl, mid)(Nock);
            if ((tip - P(-Pulled(pull, rest.X * Item.Scale) / Item.Scale, 0)).Length > -rest.Y)
                low = mid;
            else
                high = mid;
        }
        var line = Line(belly, curl, low);
        SKPoint Bend(SKPoint q)
        {
            q = Mul(q, 1 / Item.Scale);
            float along = MathF.Abs(q.Y) / Limb;
            SKPoint c = line(along), d = line(along + 0.02f) - line(along - 0.02f);
            d = Mul(d, 1 / d.Length);
            SKPoint to = c + P(-d.Y * q.X, d.X * q.X);
            return P(to.X * Item.Scale, to.Y * Item.Scale * (q.Y > 0 ? -1 : 1));
        }
        Piece[] pieces = [.. bow.Facing(1).Select(x => x.Through(Bend))];
        return new(pieces, Mul(line(Nock), Item.Scale));
    }

    /// <summary>
    /// The middle of the upper limb as a function of the part of its length, bent further by <paramref name="more"/> degrees.
    /// </summary>
    private static Func<float, SKPoint> Line(float belly, float curl, float more)
    {
        const int n = 60;
        var at = new SKPoint[n + 1];
        for (int i = 1; i <= n; i++)
        {
            float s = i / (float)n;
            float lean = belly * MathF.Sin(MathF.Min(s / Nock, 1) * MathF.PI / 2) - curl * Engine.Ease.Smooth(Math.Clamp((s - 0.68f) / 0.32f, 0, 1))
                + more * s * s;
            at[i] = at[i - 1] + Mul(Dir(90 + lean), Limb / n);
        }
        return s =>
        {
            float k = s * n;
            int i = Math.Clamp((int)MathF.Floor(k), 0, n - 1);
            return at[i] + Mul(at[i + 1] - at[i], k - i);
        };
    }
}
