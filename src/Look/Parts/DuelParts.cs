using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Before and after a duel: the arena's world, close up. Each player's flag hangs behind his stand, and it is his panel.</summary>
public static class DuelParts
{
    /// <summary>Where the archers stand, how large their heads are, and how wide the flags behind them.</summary>
    public const float Foot = 796, Head = 132, Wide = 500, Left = 370, Right = Style.W - 370;

    /// <summary>The world of a page: a light wind, and nobody has been hit.</summary>
    public static readonly SceneryState Calm = new(3, 0.3f);

    /// <summary>A hanging cloth with three folds.</summary>
    public static void Cloth(Paper p, float x, SKColor color, SKColor fold)
    {
        var cloth = Box(x - Wide / 2, -60, Wide, Foot + 100);
        p.Shadow(14, 7, cloth);
        p.Fill(color, cloth);
        p.Canvas.Save();
        p.Canvas.ClipPath(cloth, antialias: true);
        foreach (float at in new[] { -0.5f, -0.14f, 0.3f })
            p.Fill(fold, Poly(
                0, P(x + at * Wide, -60), P(x + (at + 0.1f) * Wide, -60), P(x + (at + 0.17f) * Wide, 1100),
                P(x + (at + 0.03f) * Wide, 1100)));
        p.Canvas.Restore();
    }

    /// <summary>A player's flag with a disc of light, before which his archer shows as in the camp.</summary>
    public static void Banner(Paper p, float x, Team team)
    {
        Cloth(p, x, team.Color, Style.Mix(team.Color, team.Dark, 0.3f));
        p.Fill(p.World.Tone(0), Disc(P(x, 520), 208));
    }

    /// <summary>Name, level, strength and rating, in ink on the banner.</summary>
    public static void Names(Paper p, float x, string name, int level, int strength, int rating)
    {
        p.Text(name, x, 92, 66, p.Ink, SKTextAlign.Center, room: Wide - 48);
        CardParts.Badge(p, P(x - 166, 144), level.ToString());
        CardParts.Tagged(p, Icon.Strength, Letters.Number(strength), x - 40, 154, 28, p.Ink, SKTextAlign.Center, flat: true);
        CardParts.Tagged(p, Icon.Rating, Letters.Number(rating), x + 130, 154, 28, p.Ink, SKTextAlign.Center, flat: true);
    }

    public static void Stand(Paper p, float x, int face)
    {
        p.Canvas.Save();
        p.Canvas.Translate(x, Foot);
        p.Canvas.Scale(2);
        p.World.Scenery.Platform(p, default, face);
        p.Canvas.Restore();
    }

    public static void Ground(Paper p)
    {
        var ground = Poly(0, [
            .. Smooth([P(-900, 884), P(-40, 884), P(400, 896), P(960, 880), P(1520, 896), P(1960, 884), P(2820, 884)], 16), P(2820, 1200), P(-900, 1200)]);
        p.Shadow(10, 8, ground);
        p.Cut(p.World.Tone(7.2f), p.World.Tone(5.6f), P(0, -1), 2.5f, ground);
    }
}
