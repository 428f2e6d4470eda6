using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// An animated emoji: a character that cycles through a list of poses. The first pose should be the most expressive, because menus show it
/// as a still image.
/// </summary>
public sealed class Emoji
{
    /// <summary>Duration of the transition from one pose to the next, in seconds.</summary>
    private const float TransitionSeconds = 0.3f;

    private readonly IReadOnlyDictionary<string, Item> items;

    /// <summary>The character: "wispling", or the name of an item that gets eyes, a mouth and arms.</summary>
    private readonly string character;
    private readonly List<Pose> poses = [new()];

    /// <summary>Parses an emoji from its line in the item table. "&gt;" starts the next pose, which lists only what changes.</summary>
    internal Emoji(string name, int rarity, TableLine line, IReadOnlyDictionary<string, Item> items)
    {
        (Name, Rarity, this.items) = (name, rarity, items);
        character = line.Next("a cast");
        if (character != "wispling")
            RequireItem(character);
        while (line.HasMore)
            Read(line);
    }

    public string Name { get; }
    public int Rarity { get; }

    /// <summary>Duration of one animation loop, in seconds.</summary>
    public float Duration => poses.Sum(pose => pose.Duration);

    private void Read(TableLine line)
    {
        Pose pose = poses[^1];
        switch (line.Next())
        {
            case ">":
                poses.Add(pose with { Items = pose.Items.ToDictionary(t => t.Key, t => t.Value with { SlidesIn = true }), Duration = TransitionSeconds });
                break;
            case "eyes":
                pose.Eyes = line.Next("the name of the eyes");
                break;
            case "mouth":
                pose.Mouth = line.Next("the name of the mouth");
                break;
            case "lean":
                pose.Lean = line.Number();
                break;
            case "up":
                pose.Up = line.Number();
                break;
            case "wait":
                pose.Duration = line.Number();
                break;
            case "l":
                pose.Left = line.Point();
                break;
            case "r":
                pose.Right = line.Point();
                break;
            case "no":
                pose.Items.Remove(line.Next("an item"));
                break;
            case var thing:
                RequireItem(thing);
                pose.Items[thing] = new(line.Point(), line.Number("the size"), line.Number("the angle"), pose.Items.ContainsKey(thing));
                break;
        }
    }

    private void RequireItem(string item)
    {
        if (!items.ContainsKey(item))
            throw new FormatException($"\"{item}\" is neither a known word nor an item that is defined above.");
    }

    /// <summary>
    /// Returns the interpolated pose at the given time, in seconds. The body and the items move smoothly between poses, but eyes and mouths
    /// change immediately.
    /// </summary>
    private Pose GetPose(float time)
    {
        time %= Duration;
        int i = 0;
        while (time >= poses[i].Duration)
            time -= poses[i++].Duration;
        Pose a = poses[i], b = poses[(i + 1) % poses.Count];

        // A pose is held at first. It changes into the next one at the end of its time.
        float t = Engine.Ease.Smooth(Math.Clamp((time - (a.Duration - TransitionSeconds)) / TransitionSeconds, 0, 1));
        SKPoint Between(SKPoint x, SKPoint y) => P(Lerp(x.X, y.X, t), Lerp(x.Y, y.Y, t));
        PlacedItem Moving(string name, PlacedItem from) =>
            b.Items.TryGetValue(name, out PlacedItem? to) && to.SlidesIn
                ? new(Between(from.At, to.At), Lerp(from.Size, to.Size, t), Lerp(from.Turn, to.Turn, t), true)
                : from;

        return a with
        {
            Lean = Lerp(a.Lean, b.Lean, t),
            Up = Lerp(a.Up, b.Up, t),
            Left = Between(a.Left, b.Left),
            Right = Between(a.Right, b.Right),
            Items = a.Items.ToDictionary(thing => thing.Key, thing => Moving(thing.Key, thing.Value)),
        };
    }

    /// <summary>Draws the emoji at the given time of its animation, scaled to a square.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="at">Centre of the square.</param>
    /// <param name="half">Half the width of the square.</param>
    /// <param name="time">Seconds since the animation began.</param>
    /// <param name="team">Team that determines the colour of the wispling's scarf.</param>
    public void Draw(Paper p, SKPoint at, float half, float time, Team team)
    {
        Pose pose = GetPose(time);
        bool ink = character == "wispling";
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
            BareHead.Draw(p, default, 1, -0.4f, default);
            p.Fill(team.Color, scarf);
        }
        else
            items[character].Draw(p, default, 1);
        foreach (int side in new[] { 0, 1 })
            Face.Eye(p, pose.Eyes, side, ink ? p.World.Tone(0) : p.Ink);
        Face.Mouth(p, pose.Mouth);
        foreach (var (hand, side) in new[] { (pose.Left, -1), (pose.Right, 1) })
        {
            SKPoint shoulder = P(side * 0.16f, 0.72f), elbow = Mid(shoulder, hand) + P(side * 0.1f, 0.1f);
            var arm = Brush([shoulder, elbow, hand], 0.16f, 0.14f, 0.12f);
            p.Fill(p.Ink, arm);
        }
        foreach (var (thing, where) in pose.Items)
            Put(p, items[thing], where);
        p.Fill(p.Ink, Disc(pose.Left, 0.12f), Disc(pose.Right, 0.12f)); // hands are in front of the items, arms behind them
        p.Canvas.Restore();
    }

    /// <summary>Draws the emoji at the given time of its animation, as large as the picture of any other prize.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="at">Centre of the picture.</param>
    /// <param name="r">Half the side length of the square that the picture may fill.</param>
    /// <param name="time">Seconds since the animation began.</param>
    public void DrawAsPrize(Paper p, SKPoint at, float r, float time) => Draw(p, at + P(-r * 0.06f, r * 0.1f), r * 1.1f, time, Team.You);

    /// <summary>
    /// Returns the animation time for an emoji that moves only once and then keeps its first pose. <paramref name="age"/> is the number of
    /// seconds since it began to move, or negative if it hasn't begun yet.
    /// </summary>
    public float GetTimeOfSingleLoop(float age) => age > 0 && age < Duration ? age : 0;

    private static void Put(Paper p, Item item, PlacedItem where)
    {
        p.Canvas.Save();
        p.Canvas.Translate(where.At.X, where.At.Y);
        p.Canvas.RotateDegrees(where.Turn);
        item.Draw(p, default, where.Size);
        p.Canvas.Restore();
    }

    /// <summary>Placement of an item in an emoji's pose.</summary>
    /// <param name="At">Position relative to the centre of the character's head, in head diameters.</param>
    /// <param name="Size">Size of the item. 1 is the normal size.</param>
    /// <param name="Turn">Angle of the item, in degrees clockwise.</param>
    /// <param name="SlidesIn">
    /// Whether the item slides here from its position in the previous pose. Otherwise, it appears immediately.
    /// </param>
    private sealed record PlacedItem(SKPoint At, float Size, float Turn, bool SlidesIn);

    private sealed record Pose
    {
        public string Eyes = "open", Mouth = "";
        public float Lean, Up, Duration = TransitionSeconds;
        public SKPoint Left = P(-0.42f, 0.92f), Right = P(0.42f, 0.92f);
        public Dictionary<string, PlacedItem> Items = [];
    }
}
