using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A moving emoji: one of three casts and a few poses. All casts have the same size and joints. It starts with the pose that tells most, as
/// that one stands still in menus.
/// </summary>
public sealed class Emoji
{
    private const float MoveTime = 0.3f;

    private readonly IReadOnlyDictionary<string, Item> items;
    private readonly string cast;
    private readonly List<Pose> poses = [new()];

    /// <summary>In its line, "&gt;" begins the next pose, which says only what changes.</summary>
    internal Emoji(string name, int rarity, TableLine line, IReadOnlyDictionary<string, Item> items)
    {
        (Name, Rarity, this.items) = (name, rarity, items);
        cast = line.Next("a cast");
        if (cast != "wispling")
            Check(cast);
        while (line.More)
            Read(line);
    }

    public string Name { get; }
    public int Rarity { get; }

    /// <summary>Seconds until it begins anew.</summary>
    public float Length => poses.Sum(pose => pose.Wait);

    private void Read(TableLine line)
    {
        Pose pose = poses[^1];
        switch (line.Next())
        {
            case ">":
                poses.Add(pose with { Things = pose.Things.ToDictionary(t => t.Key, t => t.Value with { Moved = true }), Wait = MoveTime });
                break;
            case "eyes":
                pose.Eyes = line.Next("the name of its eyes");
                break;
            case "mouth":
                pose.Mouth = line.Next("the name of its mouth");
                break;
            case "lean":
                pose.Lean = line.Number();
                break;
            case "up":
                pose.Up = line.Number();
                break;
            case "wait":
                pose.Wait = line.Number();
                break;
            case "l":
                pose.Left = line.Point();
                break;
            case "r":
                pose.Right = line.Point();
                break;
            case "no":
                pose.Things.Remove(line.Next("an item"));
                break;
            case var thing:
                Check(thing);
                pose.Things[thing] = new(line.Point(), line.Number("its size"), line.Number("its turn"), pose.Things.ContainsKey(thing));
                break;
        }
    }

    private void Check(string item)
    {
        if (!items.ContainsKey(item))
            throw new FormatException($"nobody knows the word \"{item}\", and no item above is called so.");
    }

    /// <summary>The pose at a time: everything slides from one to the next, eyes and mouths change at once.</summary>
    private Pose At(float time)
    {
        time %= Length;
        int i = 0;
        while (time >= poses[i].Wait)
            time -= poses[i++].Wait;
        Pose a = poses[i], b = poses[(i + 1) % poses.Count];
        float t = Engine.Ease.Smooth(Math.Clamp((time - (a.Wait - MoveTime)) / MoveTime, 0, 1)); // it waits, then moves
        SKPoint Between(SKPoint x, SKPoint y) => P(Lerp(x.X, y.X, t), Lerp(x.Y, y.Y, t));
        Thing Moving(string name, Thing from) =>
            b.Things.TryGetValue(name, out Thing? to) && to.Moved
                ? new(Between(from.At, to.At), Lerp(from.Size, to.Size, t), Lerp(from.Turn, to.Turn, t), true)
                : from;
        return a with
        {
            Lean = Lerp(a.Lean, b.Lean, t),
            Up = Lerp(a.Up, b.Up, t),
            Left = Between(a.Left, b.Left),
            Right = Between(a.Right, b.Right),
            Things = a.Things.ToDictionary(thing => thing.Key, thing => Moving(thing.Key, thing.Value)),
        };
    }

    /// <summary><paramref name="half"/> is half the side of its square.</summary>
    public void Draw(Paper p, SKPoint at, float half, float time, Team team)
    {
        Pose pose = At(time);
        bool ink = cast == "wispling";
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(half);
        p.Canvas.Translate(0, 0.14f - pose.Up);
        p.Canvas.RotateDegrees(pose.Lean, 0, 0.9f);
        if (ink)
        {
            var body = Brush([P(0, 0.5f), P(0, 0.75f), P(0, 1)], 0.3f, 0.44f, 0.4f);
            var scarf = Brush([P(-0.25f, 0.48f), P(0, 0.58f), P(0.27f, 0.46f)], 0.2f, 0.26f, 0.2f);
            p.Fill(p.Ink, body);
            Skull.Draw(p, default, 1, -0.4f, default);
            p.Fill(team.Color, scarf);
        }
        else
            items[cast].Draw(p, default, 1);
        foreach (int side in new[] { 0, 1 })
            Face.Eye(p, pose.Eyes, side, ink ? p.World.Tone(0) : p.Ink);
        Face.Mouth(p, pose.Mouth);
        foreach (var (hand, side) in new[] { (pose.Left, -1), (pose.Right, 1) })
        {
            SKPoint shoulder = P(side * 0.16f, 0.72f), elbow = Mid(shoulder, hand) + P(side * 0.1f, 0.1f);
            var arm = Brush([shoulder, elbow, hand], 0.16f, 0.14f, 0.12f);
            p.Fill(p.Ink, arm);
        }
        foreach (var (thing, where) in pose.Things)
            Put(p, items[thing], where);
        p.Fill(p.Ink, Disc(pose.Left, 0.12f), Disc(pose.Right, 0.12f));              // hands hold what the arms are behind
        p.Canvas.Restore();
    }

    private static void Put(Paper p, Item item, Thing where)
    {
        p.Canvas.Save();
        p.Canvas.Translate(where.At.X, where.At.Y);
        p.Canvas.RotateDegrees(where.Turn);
        item.Draw(p, default, where.Size);
        p.Canvas.Restore();
    }

    /// <summary>An item in a pose. <paramref name="Moved"/>: it slides here from where it was in the pose before.</summary>
    private sealed record Thing(SKPoint At, float Size, float Turn, bool Moved);

    private sealed record Pose
    {
        public string Eyes = "open", Mouth = "";
        public float Lean, Up, Wait = MoveTime;
        public SKPoint Left = P(-0.42f, 0.92f), Right = P(0.42f, 0.92f);
        public Dictionary<string, Thing> Things = [];
    }
}
