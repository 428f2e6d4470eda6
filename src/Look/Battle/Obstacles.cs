using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the obstacles between the archers. Anything that an arrow can hit has a body or outline in <see cref="Paper.Ink"/>, the darkest
/// tone of the current world. Scenery never does.
/// </summary>
public static class Obstacles
{
    /// <summary>Draws a burning rock that falls from the sky.</summary>
    public static void Fireball(Paper p, SKPoint at, float r, SKPoint direction, float time)
    {
        float turn = MathF.Atan2(-direction.X, direction.Y) * 180 / MathF.PI, flicker = 8 * MathF.Sin(time * 14);
        p.Glow(at, r * 3, Element.Fire.Middle, 0.4f);
        p.DrawElement(Element.Fire, s =>
        {
            SKPath Tongue(float x, float w, float h, float lean) =>
                Moved(Thorn(P(x * r * s, r * 0.3f * s), w * r * s, h * r * (0.3f + 0.7f * s), lean * r), at, turn);
            return Join([
                Disc(at, r * (0.92f + 0.36f * s)), Tongue(0, 2.2f, 3.3f + 0.03f * flicker, 0.1f),
                Tongue(-0.62f, 1.3f, 2.2f - 0.03f * flicker, -0.24f), Tongue(0.64f, 1.2f, 2.5f, 0.3f)]);
        });
        var rock = Poly(r * 0.14f, [.. Enumerable.Range(0, 8).Select(
            i => at + Mul(Dir(i * 45 + time * 90), r * (i % 2 == 0 ? 0.86f : 0.74f)))]);
        p.Fill(p.Ink, rock);
        foreach (int i in new[] { 0, 3, 5 })
            p.Zigzag(Element.Fire.Middle, r * 0.11f, at + Mul(Dir(i * 45 + time * 90 + 20), r * 0.7f),
            at + Mul(Dir(i * 45 + time * 90 + 44), r * 0.36f), at + Mul(Dir(i * 45 + time * 90), r * 0.1f));
    }

    /// <summary>Draws a glowing fragment of a burst fireball, flying to the right.</summary>
    public static void Ember(Paper p, SKPoint at, float r, float time)
    {
        p.Glow(at, r * 2.4f, Element.Fire.Middle, 0.35f);
        float flicker = 0.2f * MathF.Sin(time * 23);
        p.DrawElement(Element.Fire, s => Join([
            Disc(at, r * (0.86f + 0.4f * s)),
            Moved(Thorn(P(0, r * 0.3f * s), 1.9f * r * s, r * (0.6f + (3.1f + flicker) * s), 0.1f), at, -90)]));
        p.Fill(p.Ink, Poly(r * 0.12f, [.. Enumerable.Range(0, 6).Select(
            i => at + Mul(Dir(i * 60 + time * 300), r * (i % 2 == 0 ? 0.8f : 0.62f)))]));
    }

    /// <summary>
    /// Outline points of an <see cref="IceWall"/>, relative to the centre of its base, as fractions of its width and height. y points up.
    /// </summary>
    public static IReadOnlyList<SKPoint> IceWallOutline { get; } = [
        P(-0.56f, -0.1f), P(-0.5f, 0.62f), P(-0.36f, 0.88f), P(-0.2f, 0.78f), P(0.02f, 1.04f), P(0.2f, 0.84f), P(0.32f, 0.92f),
        P(0.5f, 0.56f), P(0.58f, -0.1f)];

    /// <summary>Draws an ice wall rising out of the ground. <paramref name="progress"/> goes from 0 (hidden) to 1 (fully raised).</summary>
    public static void IceWall(Paper p, SKPoint bottom, float w, float h, float progress)
    {
        p.Canvas.Save();
        p.Canvas.ClipRect(new(bottom.X - w * 2, bottom.Y - h * 2, bottom.X + w * 2, bottom.Y + 2));
        SKPoint On(float x, float y) => bottom + P(x * w, (1 - progress) * h - y * h);
        var whole = Poly(0, [.. IceWallOutline.Select(point => On(point.X, point.Y))]);
        p.Outline(p.Ink, 8, whole);
        p.Fill(Element.Ice.Middle, whole);
        p.Fill(
            Element.Ice.Inner, Poly(0, On(0.02f, 1.04f), On(0.2f, 0.84f), On(0.1f, 0.4f), On(-0.04f, 0.62f)),
            Poly(0, On(0.32f, 0.92f), On(0.5f, 0.56f), On(0.58f, -0.1f), On(0.3f, -0.1f), On(0.22f, 0.4f)),
            Poly(0, On(-0.36f, 0.88f), On(-0.2f, 0.78f), On(-0.3f, 0.3f)));
        p.Fill(
            Element.Ice.Outer, Poly(0, On(-0.5f, 0.62f), On(-0.3f, 0.3f), On(-0.34f, -0.1f), On(-0.56f, -0.1f)),
            Poly(0, On(-0.04f, 0.62f), On(0.1f, 0.4f), On(0.04f, -0.1f), On(-0.14f, -0.1f)));
        p.Canvas.Restore();
        foreach (float x in new[] { -0.74f, -0.5f, 0.52f, 0.78f }) // lumps of ground pushed up by the wall
        {
            float r = w * (0.16f - MathF.Abs(x) * 0.06f);
            var lump = Poly(
                0, bottom + P(x * w - r, 2), bottom + P(x * w - r * 0.4f, -r), bottom + P(x * w + r * 0.7f, -r * 0.8f),
                bottom + P(x * w + r * 1.2f, 2));
            p.Outline(p.Ink, 4, lump);
            p.Fill(Element.Ice.Inner, lump);
        }
    }

    /// <summary>Draws a drone, a flying eye with two rotors.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the drone.</param>
    /// <param name="size">Distance from the centre to a rotor, in canvas units.</param>
    /// <param name="time">Animation time of the rotors, in seconds.</param>
    /// <param name="lean">Tilt of the drone, in degrees clockwise.</param>
    /// <param name="look">Direction in which the eye looks, from -1 to 1 on each axis. y points down.</param>
    /// <param name="lid">How far the eye is closed, from 0 to 1.</param>
    public static void Drone(Paper p, SKPoint at, float size, float time, float lean, SKPoint look, float lid = 0)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(lean);
        p.Canvas.Scale(size);
        foreach (int s in new[] { -1, 1 })
        {
            float reach = 0.14f + 0.34f * MathF.Abs(MathF.Sin(time * 32 + s));
            p.Fill(
                p.Ink, Poly(0.04f, P(s * 0.4f, -0.2f), P(s * 1.04f, -0.46f), P(s * 1.1f, -0.32f), P(s * 0.5f, 0.02f)),
                Box(s * 1.06f - 0.05f, -0.72f, 0.1f, 0.42f));
            var rotor = Disc(P(s * 1.06f, -0.72f), reach + 0.1f, 0.075f);
            p.Outline(p.Ink, 0.09f, rotor);
            p.Fill(SKColors.White, rotor);
        }
        SKPoint light = p.Light(at);
        p.Cut(p.Ink, p.World.Tone(1.5f), light, 2 / size, Disc(default, 0.66f));
        p.Fill(Element.Iron.Middle, Disc(default, 0.56f).Less(Box(-1, -0.1f, 2, 2)));
        p.Fill(Element.Iron.Outer, Disc(default, 0.56f).Less(Box(-1, -2, 2, 2.2f)));
        p.Fill(p.Ink, Disc(default, 0.42f));
        p.Fill(p.World.Tone(0), Disc(default, 0.34f, 0.34f * (1 - 0.86f * lid)));
        if (lid < 0.5f)
        {
            p.Fill(p.Ink, Disc(Mul(look, 0.14f), 0.17f));
            p.Fill(Element.Spark.Middle, Disc(Mul(look, 0.14f), 0.07f));
        }
        foreach (int s in new[] { -1, 1 })
            p.Line(P(s * 0.2f, 0.6f), P(s * 0.34f, 0.86f), 0.09f, p.Ink);
        p.Canvas.Restore();
    }

    /// <summary>
    /// Draws a wooden crate. <paramref name="r"/> is half its width. The crate is cracked if <paramref name="damage"/> is above 0.
    /// </summary>
    public static void Crate(Paper p, SKPoint at, float r, float damage = 0)
    {
        var frame = Box(at.X - r, at.Y - r, 2 * r, 2 * r, r * 0.1f);
        p.Cut(p.Ink, p.World.Tone(1.5f), p.Light(at), 2.5f, frame);
        for (int i = 0; i < 4; i++)
        {
            var plank = Box(at.X - r * 0.86f, at.Y - r * 0.86f + i * r * 0.44f, r * 1.72f, r * 0.39f, 2);
            p.Fill(i % 2 == 0 ? Style.Wood : Style.Mix(Style.Wood, p.Ink, 0.16f), plank);
        }
        var brace = Poly(
            0, at + P(-r * 0.86f, r * 0.5f), at + P(-r * 0.86f, r * 0.86f), at + P(-r * 0.5f, r * 0.86f), at + P(r * 0.86f, -r * 0.5f),
            at + P(r * 0.86f, -r * 0.86f), at + P(r * 0.5f, -r * 0.86f));
        p.Outline(p.Ink, r * 0.1f, brace);
        Icons.DrawFolded(p, Style.Mix(Style.Wood, SKColors.White, 0.24f), brace, at.X);
        if (damage <= 0)
            return;
        var crack = Poly(
            0, at + P(-r * 1.05f, -r * 0.34f), at + P(-r * 0.4f, -r * 0.1f), at + P(-r * 0.5f, r * 0.16f), at + P(r * 0.12f, r * 0.1f),
            at + P(-r * 0.3f, r * 0.4f), at + P(-r * 0.66f, r * 0.3f), at + P(-r * 0.6f, r * 0.04f), at + P(-r * 1.05f, -r * 0.06f));
        p.Outline(SKColors.White, 4, crack);
        p.Fill(p.Ink, crack);
    }

    /// <summary>Draws a piece of castle wall hanging from two cords, with a hole for a <see cref="Window"/>.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the wall.</param>
    /// <param name="size">Size of the wall, in canvas units.</param>
    /// <param name="hole">
    /// Position and size of the hole. <c>Left</c> and <c>Top</c> must be the centre of its bottom edge, relative to <paramref name="at"/>.
    /// </param>
    public static void Wall(Paper p, SKPoint at, SKSize size, SKRect hole)
    {
        var (w, h) = (size.Width / 2, size.Height / 2);
        foreach (int s in new[] { -1, 1 }) p.Line(at + P(s * w * 0.6f, -h), at + P(s * w * 0.6f, -h - 2000), 2.5f, p.World.Tone(4));
        var stone = Poly(
            3, at + P(-w, -h + 12), at + P(-w * 0.34f, -h + 12), at + P(-w * 0.34f, -h), at + P(w * 0.4f, -h), at + P(w * 0.4f, -h + 12),
            at + P(w, -h + 12), at + P(w, h * 0.8f), at + P(w * 0.5f, h * 0.86f), at + P(w * 0.3f, h), at + P(-w * 0.2f, h * 0.9f),
            at + P(-w * 0.7f, h), at + P(-w, h * 0.84f));
        var opening = Arch(at.X + hole.Left, at.Y + hole.Top, hole.Width, hole.Height);
        p.Cut(p.Ink, p.World.Tone(1.5f), p.Light(at), 3, stone.Less(opening));
        foreach (var (x, y, l) in new[] {
            (-0.8f, -0.74f, 0.5f), (0.3f, -0.8f, 0.46f), (-0.86f, 0.1f, 0.22f), (0.62f, -0.1f, 0.24f), (-0.7f, 0.7f, 0.6f), (0.2f, 0.62f, 0.6f) })
            p.Fill(p.World.Tone(6.8f), Box(at.X + x * w, at.Y + y * h, l * w, h * 0.07f, 3));
        p.Outline(Element.Iron.Middle, 7, Arch(at.X + hole.Left, at.Y + hole.Top, hole.Width + 4, hole.Height + 2).Less(opening));
    }

    /// <summary>Draws the window in a <see cref="Wall"/>, with cracks if it has been hit.</summary>
    public static void Window(Paper p, SKPoint bottom, float w, float h, bool isCracked)
    {
        var pane = Arch(bottom.X, bottom.Y, w, h);
        p.Fill(p.World.Tone(0.6f), pane);
        p.Fill(p.World.Tone(0), Poly(
            0, bottom + P(-w * 0.1f, -h * 0.1f), bottom + P(w * 0.24f, -h * 0.8f), bottom + P(w * 0.36f, -h * 0.7f), bottom + P(w * 0.06f, -h * 0.06f)));
        p.Line(bottom, bottom - P(0, h * 0.98f), 4, p.Ink);
        p.Line(bottom + P(-w / 2, -h * 0.52f), bottom + P(w / 2, -h * 0.52f), 4, p.Ink);
        p.Outline(p.Ink, 5, pane);
        if (!isCracked) return;
        SKPoint middle = bottom - P(0, h * 0.45f);
        foreach (float turn in new[] { 10f, 74f, 150f, 215f, 290f })
            p.Zigzag(p.Ink, 2.5f, middle, middle + Mul(Dir(turn), w * 0.26f), middle + Mul(Dir(turn + 18), w * 0.5f));
    }

    /// <summary>Draws a floating rock, which can't be destroyed.</summary>
    public static void Rock(Paper p, SKPoint at, float r, float turn)
    {
        SKPoint On(float x, float y) => at + Mul(Dir(turn), x * r) + Mul(Dir(turn - 90), y * r);
        p.Cut(
            p.Ink, p.World.Tone(1.5f), p.Light(at), 3,
            Poly(
                r * 0.08f, On(-0.95f, -0.3f), On(-0.5f, -0.9f), On(0.2f, -1), On(0.85f, -0.6f), On(1, 0.2f), On(0.5f, 0.9f), On(-0.3f, 1),
                On(-0.9f, 0.5f)));
        p.Fill(p.World.Tone(6.6f), Poly(0, On(-0.5f, -0.68f), On(0.18f, -0.76f), On(-0.06f, -0.2f), On(-0.6f, -0.1f)));
        p.Zigzag(Element.Fire.Middle, r * 0.09f, On(0.66f, -0.3f), On(0.28f, 0.06f), On(0.4f, 0.4f), On(0, 0.66f));
    }

    /// <summary>Draws the planks of a broken crate as they fly apart. They shrink at the end and disappear.</summary>
    public static void Planks(Paper p, SKPoint at, float r, float progress)
    {
        float size = r * MathF.Min(1, 5 * (1 - progress));
        foreach (var (x, y, turn, length) in new[] {
            (-0.8f, -0.7f, -34f, 1.2f), (0.7f, -0.9f, 24f, 1f), (-1f, 0.3f, 14f, 0.9f), (0.1f, -0.1f, -70f, 1.3f),
            (0.96f, 0.24f, 58f, 0.8f), (-0.1f, 0.9f, 8f, 1.1f) })
        {
            float l = length * size * 0.62f, w = size * 0.2f;
            var plank = Moved(
                Poly(
                    0, P(-l, -w), P(l * 0.9f, -w), P(l * 0.7f, -w * 0.2f), P(l, w * 0.1f), P(l * 0.8f, w), P(-l * 0.9f, w),
                    P(-l * 0.76f, 0)), at + P(x * r * (0.5f + progress), y * r * (0.5f + progress) + r * progress * progress), turn * (1 + progress));
            p.Outline(p.Ink, 6, plank);
            Icons.DrawFolded(p, Style.Wood, plank, plank.Bounds.MidX);
        }
    }

    /// <summary>
    /// Draws the wheel that carries an obstacle along a <see cref="TrolleyCord"/>, and the line from which the obstacle hangs.
    /// </summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the wheel.</param>
    /// <param name="r">Radius of the wheel, in canvas units.</param>
    /// <param name="wheelAngle">Rotation of the wheel, in degrees anticlockwise.</param>
    /// <param name="load">Lower end of the line, where the obstacle hangs.</param>
    public static void Trolley(Paper p, SKPoint at, float r, float wheelAngle, SKPoint load)
    {
        p.Line(at + P(0, r * 0.8f), load, 3, p.Ink);
        var plate = Poly(
            r * 0.3f, at + P(-r * 0.5f, -r * 0.1f), at + P(r * 0.5f, -r * 0.1f), at + P(r * 0.2f, r * 1.2f), at + P(-r * 0.2f, r * 1.2f));
        p.Cut(p.Ink, p.World.Tone(1.5f), p.Light(at), 2, plate, Disc(at, r));
        p.Fill(Element.Iron.Middle, Disc(at, r * 0.66f));
        for (int i = 0; i < 3; i++)
            p.Line(at - Mul(Dir(wheelAngle + i * 60), r * 0.6f), at + Mul(Dir(wheelAngle + i * 60), r * 0.6f), r * 0.16f, p.Ink);
    }

    /// <summary>Draws a swinging vine. Its middle lags behind the movement.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="from">Upper end of the vine.</param>
    /// <param name="to">Lower end of the vine.</param>
    /// <param name="speed">Horizontal speed of the lower end, in world units per second. Positive values are to the right.</param>
    public static void Vine(Paper p, SKPoint from, SKPoint to, float speed)
    {
        const int leaves = 7;
        const float apart = 74, bend = 14;
        SKPoint middle = Mul(from + to, 0.5f) - P(speed * bend, 0);
        SKPoint On(float t) => Mul(from, (1 - t) * (1 - t)) + Mul(middle, 2 * t * (1 - t)) + Mul(to, t * t);
        float length = SKPoint.Distance(from, to);
        p.Fill(p.World.Tone(5), [.. Enumerable.Range(0, leaves).Select(i =>
            Jungle.Leaf(On(1 - (i + 0.6f) * apart / length), 17, 52 - 3 * i, (i % 2 == 0 ? 40 : 140) - speed * 4))]);
        p.Fill(p.World.Tone(6), Brush([.. Enumerable.Range(0, 13).Select(i => On(i / 12f))], 11, 9, 7));
    }

    /// <summary>Draws the cord along which a <see cref="Trolley"/> moves, with a pin at each of the given points.</summary>
    public static void TrolleyCord(Paper p, params SKPoint[] pins)
    {
        p.Zigzag(p.World.Tone(4), 3, pins);
        foreach (SKPoint pin in pins)
        {
            p.Fill(p.World.Tone(4.6f), Disc(pin, 9));
            p.Fill(p.World.Tone(1), Disc(pin - P(2, 2), 3.5f));
        }
    }

    /// <summary>
    /// Draws a bonus box hanging from a balloon. Both lean with <paramref name="wind"/>, which goes from -1 (left) to 1 (right).
    /// </summary>
    public static void BonusBox(Paper p, SKPoint at, float size, float wind, BonusIcon icon = BonusIcon.Heart)
    {
        p.Canvas.Save();
        p.Canvas.RotateDegrees(wind * 12, at.X, at.Y - 3 * size);
        SKPoint top = at - P(0, size * 2.1f);
        Balloon(p, top, size);
        p.Line(top + P(0, size * 1.2f), at - P(size * 0.42f, size * 0.4f), 2.5f, p.Ink);
        p.Line(top + P(0, size * 1.2f), at - P(-size * 0.42f, size * 0.4f), 2.5f, p.Ink);
        BonusCrate(p, at, size, icon);
        p.Canvas.Restore();
    }

    /// <summary>Draws the balloon of a bonus box.</summary>
    public static void Balloon(Paper p, SKPoint at, float size)
    {
        p.Cut(p.Ink, p.World.Tone(1.5f), p.Light(at), 2, Drop(at, size * 0.68f, 0.1f, 180));
        p.Fill(Style.Gold, Disc(at + P(0, size * 0.02f), size * 0.25f, size * 0.6f));
    }

    /// <summary>Draws a bonus box without its balloon.</summary>
    public static void BonusCrate(Paper p, SKPoint at, float size, BonusIcon icon)
    {
        p.Cut(p.Ink, p.World.Tone(1.5f), p.Light(at), 2, Box(at.X - size * 0.56f, at.Y - size * 0.5f, size * 1.12f, size * 1.04f, 6));
        p.Fill(Style.Gold, Box(at.X - size * 0.46f, at.Y - size * 0.4f, size * 0.92f, size * 0.84f, 3));
        p.Fill(p.Ink, GetBonusIcon(icon, at + P(0, size * 0.02f), size * 0.33f));
    }

    /// <summary>Returns the outline of a bonus icon: a skull, a heart with a plus, a cracked heart or an equals sign.</summary>
    public static SKPath GetBonusIcon(BonusIcon icon, SKPoint at, float r)
    {
        SKPath heart = Icons.Outline(Icon.Heart, at + P(0, r * 0.06f), r);
        return icon switch
        {
            BonusIcon.Strike => Join(
                Disc(at - P(0, r * 0.22f), r * 0.78f, r * 0.7f).Less(Disc(at + P(-r * 0.32f, -r * 0.16f), r * 0.22f, r * 0.26f)).Less(
                    Disc(at + P(r * 0.32f, -r * 0.16f), r * 0.22f, r * 0.26f)),
                Box(at.X - r * 0.44f, at.Y + r * 0.4f, r * 0.24f, r * 0.52f, r * 0.05f),
                Box(at.X - r * 0.12f, at.Y + r * 0.4f, r * 0.24f, r * 0.52f, r * 0.05f),
                Box(at.X + r * 0.2f, at.Y + r * 0.4f, r * 0.24f, r * 0.52f, r * 0.05f)),
            BonusIcon.Heal => heart.Less(
                Box(at.X - r * 0.12f, at.Y - r * 0.5f, r * 0.24f, r * 0.84f), Box(at.X - r * 0.42f, at.Y - r * 0.2f, r * 0.84f, r * 0.24f)),
            BonusIcon.Heart => heart.Less(Poly(
                0, at + P(-r * 0.06f, -r), at + P(r * 0.22f, -r), at + P(r * 0.04f, -r * 0.3f), at + P(r * 0.26f, 0),
                at + P(r * 0.06f, r * 1.1f), at + P(-r * 0.16f, r * 1.1f), at + P(0, r * 0.1f), at + P(-r * 0.2f, -r * 0.24f))),
            _ => Join(Box(at.X - r * 0.9f, at.Y - r * 0.62f, r * 1.8f, r * 0.46f, r * 0.1f), Box(
                at.X - r * 0.9f, at.Y + r * 0.16f, r * 1.8f, r * 0.46f, r * 0.1f)),
        };
    }

    /// <summary>Draws a heart that contains health taken from both archers. Its two halves fly in from the archers and join.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="left">Position of the left half.</param>
    /// <param name="right">
    /// Position of the right half. If both positions are the same, the heart is whole, with a crack down the middle.
    /// </param>
    /// <param name="r">Half the height of the heart, in canvas units.</param>
    /// <param name="time">Animation time of the heartbeat, in seconds.</param>
    /// <param name="leftTeam">Team of the left archer, which determines the colour of each half.</param>
    public static void HealthHeart(Paper p, SKPoint left, SKPoint right, float r, float time, Team leftTeam)
    {
        r *= 1 + 0.05f * MathF.Sin(time * 5);
        foreach (int s in new[] { -1, 1 })
        {
            SKPoint mid = s < 0 ? left : right;
            var heart = Icons.Outline(Icon.Heart, mid, r);
            var half = heart.Intersect(Box(s < 0 ? mid.X - 2 * r : mid.X, mid.Y - 2 * r, 2 * r, 4 * r));
            Team team = s < 0 == (leftTeam == Team.You) ? Team.You : Team.Rival;
            p.Outline(p.Ink, 9, half);
            p.Fill(team.Color, half);
            p.Fill(SKColors.White.WithAlpha(130), Disc(mid + P(s * r * 0.5f, -r * 0.36f), r * 0.16f, r * 0.11f));
        }
        if (left == right)
            p.Zigzag(
                p.Ink, 4, left + P(0, -r * 0.46f), left + P(-r * 0.1f, -r * 0.14f), left + P(r * 0.1f, r * 0.1f), left + P(-r * 0.06f, r * 0.4f),
                left + P(0, r * 0.9f));
    }
}
