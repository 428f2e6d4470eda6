using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the parts of the versus screen, which is shown before and after a duel. Each archer stands in front of a flag with the player's
/// name and level.
/// </summary>
public static class DuelParts
{
    /// <summary>y coordinate of the ground below the archers, in canvas units.</summary>
    public const float FeetY = 796;

    /// <summary>Height of an archer's head on the versus screen, in canvas units.</summary>
    public const float HeadHeight = 132;

    /// <summary>Width of the flags behind the archers, in canvas units.</summary>
    public const float FlagWidth = 500;

    /// <summary>x coordinate of the left archer, in canvas units.</summary>
    public const float LeftX = 370;

    /// <summary>x coordinate of the right archer, in canvas units.</summary>
    public const float RightX = Style.W - 370;

    /// <summary>Scenery state used in menus: a light wind and no reaction to a headshot.</summary>
    public static readonly SceneryState CalmScenery = new(3, 0.3f);

    /// <summary>Draws a hanging cloth with three folds. <paramref name="x"/> is its centre.</summary>
    public static void Cloth(Paper p, float x, SKColor color, SKColor foldColor)
    {
        var cloth = Box(x - FlagWidth / 2, -60, FlagWidth, FeetY + 100);
        p.Shadow(14, 7, cloth);
        p.Fill(color, cloth);
        p.Canvas.Save();
        p.Canvas.ClipPath(cloth, antialias: true);
        foreach (float at in new[] { -0.5f, -0.14f, 0.3f })
            p.Fill(foldColor, Poly(
                0, P(x + at * FlagWidth, -60), P(x + (at + 0.1f) * FlagWidth, -60), P(x + (at + 0.17f) * FlagWidth, 1100),
                P(x + (at + 0.03f) * FlagWidth, 1100)));
        p.Canvas.Restore();
    }

    /// <summary>Draws a player's flag, centred on <paramref name="x"/>, with a pale disc behind the archer.</summary>
    public static void Banner(Paper p, float x, Team team)
    {
        Cloth(p, x, team.Color, Style.Mix(team.Color, team.Dark, 0.3f));
        p.Fill(p.World.Tone(0), Disc(P(x, 520), 208));
    }

    /// <summary>Draws a player's name, level, strength and rating on the flag. <paramref name="x"/> is the centre of the flag.</summary>
    public static void PlayerInfo(Paper p, float x, string name, int level, int strength, int rating)
    {
        p.Text(name, x, 92, 66, p.Ink, SKTextAlign.Center, maxWidth: FlagWidth - 48);
        CardParts.Badge(p, P(x - 166, 144), level.ToString());
        CardParts.IconAndText(p, Icon.Strength, Letters.FormatNumber(strength), x - 40, 154, 28, p.Ink, SKTextAlign.Center, flat: true);
        CardParts.IconAndText(p, Icon.Rating, Letters.FormatNumber(rating), x + 130, 154, 28, p.Ink, SKTextAlign.Center, flat: true);
    }

    /// <summary>Draws the platform below an archer. <paramref name="face"/> is 1 if the archer faces right, or -1 for left.</summary>
    public static void Stand(Paper p, float x, int face)
    {
        p.Canvas.Save();
        p.Canvas.Translate(x, FeetY);
        p.Canvas.Scale(2);
        p.World.Scenery.DrawPlatform(p, default, face);
        p.Canvas.Restore();
    }

    /// <summary>Draws the ground in front of the platforms.</summary>
    public static void Ground(Paper p)
    {
        var ground = Poly(0, [
            .. Smooth([P(-900, 884), P(-40, 884), P(400, 896), P(960, 880), P(1520, 896), P(1960, 884), P(2820, 884)], 16), P(2820, 1200), P(-900, 1200)]);
        p.Shadow(10, 8, ground);
        p.Cut(p.World.Tone(7.2f), p.World.Tone(5.6f), P(0, -1), 2.5f, ground);
    }
}
