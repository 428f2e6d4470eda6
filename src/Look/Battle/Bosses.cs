using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws bosses and the obstacles that appear in their battles.</summary>
public static class Bosses
{
    /// <summary>Draws a tower on wheels with four windows and a cannon.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="bottom">Centre of the tower's bottom edge.</param>
    /// <param name="size">Scale of the tower, in canvas units. The walls are about three times this height.</param>
    /// <param name="wheelAngle">Rotation of the wheels, in degrees anticlockwise.</param>
    /// <param name="windowOpenings">How far each of the four windows is open, from 0 to 1.</param>
    /// <param name="barrelAngle">
    /// Rotation of the cannon barrel, in degrees anticlockwise. At 0, the barrel points left. Null if the cannon has been destroyed.
    /// </param>
    /// <param name="cannonHealth">Remaining health of the cannon, from 0 to 1.</param>
    /// <param name="cannonCharge">Charge of the cannon, from 0 to 1.</param>
    public static void CastleTower(
        Paper p, SKPoint bottom, float size,
        float wheelAngle, float[] windowOpenings,
        float? barrelAngle, float cannonHealth, float cannonCharge)
    {
        SKPoint On(float x, float y) => bottom + P(x * size, -y * size);
        SKPoint light = p.Light(bottom);
        SKColor rim = p.World.Tone(1.5f), ink = p.Ink;
        if (barrelAngle is { } angle)
        {
            // The barrel sticks out of the middle floor, to the left.
            var barrel = Moved(
                Poly(
                    0.04f * size, P(0.3f * size, -0.15f * size), P(-0.62f * size, -0.11f * size), P(-0.66f * size, -0.17f * size),
                    P(-0.8f * size, -0.17f * size), P(-0.8f * size, 0.17f * size), P(-0.66f * size, 0.17f * size),
                    P(-0.62f * size, 0.11f * size), P(0.3f * size, 0.15f * size)), On(-0.5f, 1.72f), -angle);
            p.Outline(ink, 8, barrel);
            Icons.DrawFolded(p, Element.Iron.Middle, barrel, On(-0.9f, 0).X);
        }

        SKPath[] walls = [
            Poly(0, On(-0.62f, 0.3f), On(0.62f, 0.3f), On(0.54f, 2.6f), On(-0.54f, 2.6f)),
            Box(On(-0.74f, 0).X, On(0, 2.86f).Y, 1.48f * size, 0.3f * size, 4),
            .. Enumerable.Range(0, 4).Select(i => Box(On(-0.74f + i * 0.403f, 0).X, On(0, 3.04f).Y, 0.27f * size, 0.22f * size, 3)),
            Thorn(On(0, 2.84f), 0.74f * size, 1.2f * size, -0.3f * size),
            Box(On(-0.86f, 0).X, On(0, 0.42f).Y, 1.72f * size, 0.2f * size, 5)];
        p.Cut(ink, rim, light, 3, walls);
        p.Fill(p.World.Tone(6.8f), Poly(0, On(0.2f, 0.5f), On(0.54f, 0.5f), On(0.47f, 2.5f), On(0.17f, 2.5f)));
        p.Fill(Style.Wood, Box(On(-0.8f, 0).X, On(0, 0.36f).Y, 1.6f * size, 0.08f * size));
        foreach (float x in new[] { -0.56f, 0, 0.56f })
        {
            SKPoint hub = On(x, 0.2f);
            p.Cut(ink, rim, light, 2.5f, Disc(hub, 0.22f * size));
            p.Fill(Style.Wood, Disc(hub, 0.15f * size));
            for (int i = 0; i < 2; i++)
                p.Line(hub - Mul(Dir(wheelAngle + i * 90), 0.14f * size), hub + Mul(Dir(wheelAngle + i * 90), 0.14f * size), 0.05f * size, ink);
        }
        (float X, float Y)[] places = [(-0.22f, 2.1f), (0.2f, 2.1f), (-0.24f, 0.72f), (0.22f, 0.72f)];
        for (int i = 0; i < places.Length; i++)
        {
            SKPoint at = On(places[i].X, places[i].Y);
            float w = 0.26f * size, h = 0.4f * size, shut = 1 - windowOpenings[i];
            var hole = Arch(at.X, at.Y, w, h);
            p.Outline(Element.Iron.Middle, 5, hole);
            p.Fill(p.World.Tone(windowOpenings[i] > 0 ? 0.6f : 7.4f), hole);
            if (windowOpenings[i] > 0)
            {
                SKPoint guard = at - P(0, 0.06f * size);
                BareHead.Draw(p, guard, 0.24f * size, 0, light, covered: true);
                BareHead.Draw(p, guard, 0.24f * size, -1, new Eyes());
            }
            p.Canvas.Save();
            p.Canvas.ClipPath(hole, antialias: true);
            foreach (int s in new[] { -1, 1 })
                p.Fill(Style.Mix(Style.Wood, ink, s < 0 ? 0 : 0.2f), Box(
                    s < 0 ? at.X - w / 2 : at.X + w / 2 - w / 2 * shut, at.Y - h, w / 2 * shut, h));
            p.Canvas.Restore();
        }
        var port = Disc(On(-0.3f, 1.56f), 0.25f * size);
        p.Cut(ink, Element.Iron.Inner, light, 3, port);
        p.Fill(Element.Iron.Outer, Disc(On(-0.3f, 1.56f), 0.15f * size));
        CardParts.Bar(p, On(0.02f, 0).X, On(0, 1.72f).Y, 0.46f * size, 16, cannonHealth, Style.Steel);
        CardParts.Bar(p, On(0.02f, 0).X, On(0, 1.72f).Y + 22, 0.46f * size, 16, cannonCharge, Element.Fire.Middle);
    }

    /// <summary>
    /// Draws a burning pillar rising out of the ground. <paramref name="progress"/> goes from 0 (hidden) to 1 (fully raised).
    /// </summary>
    public static void FirePole(Paper p, SKPoint bottom, float w, float h, float progress, float time)
    {
        p.Canvas.Save();
        p.Canvas.ClipRect(new(bottom.X - w * 4, bottom.Y - h * 2, bottom.X + w * 4, bottom.Y + 2));
        SKPoint at = bottom + P(0, (1 - progress) * h * 1.2f);
        p.DrawElement(Element.Fire, s => Join([.. Enumerable.Range(0, 9).Select(i =>
        {
            float side = i % 2 == 0 ? 1 : -1;
            float big = w * (1.24f - 0.05f * i) * (0.86f + 0.14f * MathF.Sin(time * 12 + i * 2));
            return Thorn(
                at + P(side * w * 0.42f, -i / 9f * h + w * 0.3f * s), big * s, big * 1.9f * (0.3f + 0.7f * s), side * big * 0.5f, 0.14f);
        })]));
        SKPath[] pole = [
            .. Enumerable.Range(0, 5).Select(i => Poly(
                5, at + P(-w * (0.46f - i * 0.03f), -h * i / 5f + 2), at + P(w * (0.46f - i * 0.03f), -h * i / 5f + 2),
                at + P(w * (0.38f - i * 0.03f), -h * (i + 0.92f) / 5f), at + P(-w * (0.38f - i * 0.03f), -h * (i + 0.92f) / 5f))),
            Thorn(at - P(0, h * 0.97f), w * 0.6f, h * 0.2f, 0)];
        p.Cut(p.Ink, Element.Fire.Inner, P(0, -1), 2.5f, pole);
        for (int i = 1; i < 5; i += 2)
            p.Fill(
                Element.Fire.Middle, Disc(at - P(w * 0.12f, h * (i + 0.5f) / 5), w * 0.07f, w * 0.12f),
                Disc(at - P(-w * 0.12f, h * (i + 0.5f) / 5), w * 0.07f, w * 0.12f));
        p.Canvas.Restore();
    }

    /// <summary>Number of plates that <see cref="Wheel"/> draws.</summary>
    public const int PlateCount = 8;

    /// <summary>Returns the angle at which <see cref="Wheel"/> draws a plate, in degrees anticlockwise from the right.</summary>
    /// <param name="plate">Index of the plate.</param>
    /// <param name="wheelAngle">Rotation of the wheel, in degrees anticlockwise.</param>
    /// <param name="openProgress">
    /// How far the plates have gathered, from 0 (spread evenly around the wheel) to 1 (crowded together on the right).
    /// </param>
    public static float GetPlateAngle(int plate, float wheelAngle, float openProgress)
    {
        float a = MathF.IEEERemainder(wheelAngle + plate * 360f / PlateCount, 360);
        return Lerp(a, a * 0.25f, openProgress);
    }

    /// <summary>Draws the wheel boss, whose plates rotate around a hub.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the wheel.</param>
    /// <param name="radius">Distance of the plates from the centre, in canvas units.</param>
    /// <param name="wheelAngle">Rotation of the wheel, in degrees anticlockwise.</param>
    /// <param name="openProgress">
    /// How far the plates have gathered, from 0 (spread evenly around the wheel) to 1 (crowded together on the right).
    /// </param>
    public static void Wheel(Paper p, SKPoint at, float radius, float wheelAngle, float openProgress)
    {
        SKPoint light = p.Light(at);
        p.Outline(p.World.Tone(4), 3, Disc(at, radius));
        for (int i = 0; i < PlateCount; i++)
        {
            float a = GetPlateAngle(i, wheelAngle, openProgress);
            SKPoint mid = at + Mul(Dir(a), radius);
            float w = radius * 0.22f;
            SKPath[] plate = [
                Moved(Poly(w * 0.2f, P(-w, -w * 0.26f), P(w, -w * 0.26f), P(w * 0.9f, w * 0.3f), P(-w * 0.9f, w * 0.3f)), mid, 90 - a),
                Moved(Thorn(P(0, -w * 0.2f), w * 0.8f, w * 0.8f, w * 0.3f), mid, 90 - a)];
            p.Cut(p.Ink, p.World.Tone(1.5f), light, 2.5f, plate);
            p.Fill(Element.Iron.Middle, Moved(Box(-w * 0.7f, -w * 0.08f, w * 1.4f, w * 0.2f, w * 0.1f), mid, 90 - a));
        }
        p.Cut(p.Ink, p.World.Tone(1.5f), light, 2.5f, Disc(at, radius * 0.2f));
        p.Fill(Element.Iron.Middle, Disc(at, radius * 0.11f));
    }

    /// <summary>Draws a poison sphere flying to the left, with a trail of bubbles.</summary>
    public static void SwampSphere(Paper p, SKPoint at, float r, float time)
    {
        for (int i = 4; i >= 1; i--)
        {
            SKPoint b = at + P(r * (0.8f + i * 0.5f), r * 0.3f * MathF.Sin(time * 5 + i));
            p.Fill(p.Ink, Disc(b, r * (0.34f - i * 0.05f) + 3));
            p.Fill(Element.Poison.Middle, Disc(b, r * (0.34f - i * 0.05f)));
        }
        p.Cut(p.Ink, p.World.Tone(1.5f), p.Light(at), 2, Disc(at, r + 4));
        p.DrawElement(Element.Poison, s => Join([
            Disc(at, r * s), .. Enumerable.Range(0, 4).Select(i => Disc(at + Mul(Dir(i * 90 + time * 120), r * 0.3f * s), r * 0.4f * s))]));
        p.Fill(p.Ink, Disc(at + P(-r * 0.3f, -r * 0.04f), r * 0.13f, r * 0.22f), Disc(at + P(r * 0.12f, -r * 0.04f), r * 0.13f, r * 0.22f));
        p.Fill(SKColors.White, Disc(at - P(r * 0.46f, r * 0.56f), r * 0.16f, r * 0.1f));
    }

    /// <summary>
    /// Draws a sphere that contains some of an archer's health. It has the archer's team colour and is labelled with the amount.
    /// </summary>
    public static void HealthSphere(Paper p, SKPoint at, float r, int value, Team team)
    {
        p.Cut(p.Ink, p.World.Tone(1.5f), p.Light(at), 2, Disc(at, r + 5));
        p.Fill(team.Color, Disc(at, r));
        p.Fill(team.Dark, Disc(at, r).Less(Disc(at - P(r * 0.16f, r * 0.2f), r)));
        p.Fill(p.Ink, Icons.Outline(Icon.Heart, at - P(0, r * 0.36f), r * 0.3f));
        p.Text(value.ToString(), at.X, at.Y + r * 0.6f, r * 0.86f, p.Ink, SKTextAlign.Center);
        p.Fill(SKColors.White, Disc(at - P(r * 0.56f, r * 0.56f), r * 0.14f, r * 0.1f));
    }
}
