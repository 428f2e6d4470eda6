using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What lies over the battle.</summary>
public static class Hud
{
    public const float Wide = 476, High = 104;

    /// <summary>A player's panel; the rival's is the same, mirrored.</summary>
    public static void Side(Paper p, Fighter f, float x, float y, bool right)
    {
        float At(float offset, float width = 0) => right ? x + Wide - offset - width : x + offset;
        var align = right ? SKTextAlign.Right : SKTextAlign.Left;
        var card = Box(x, y, Wide, High, Style.Round);
        Parts.Card(p, card, f.Team.Color);

        var hole = Disc(P(At(58), y + 51), 43);
        p.Hole(f.Team.Color, 4, hole);
        p.Canvas.Save();
        p.Canvas.ClipRect(new(0, 0, Style.W, y + 94));          // hats reach over the card, beards end at the level
        f.Outfit.Draw(p, P(At(57), y + 56), 54, right ? -1 : 1);
        p.Canvas.Restore();
        p.Fill(p.Ink, Box(At(35, 46), y + 80, 46, 31, 10));
        p.Text(f.Level.ToString(), At(58), y + 103, 23, p.World.Tone(0), SKTextAlign.Center);

        p.Text(f.Name, At(120), y + 35, 28, p.Ink, align);
        float part = Parts.Share(f.Health, f.MaxHealth);
        Parts.Bar(p, At(118, 338), y + 44, 338, 32, part, f.Team.Color, right);
        bool fits = 338 * part > 90;             // beside a short strip the number stands on the dark floor
        p.Fill(p.Ink, Icons.Outline(Icon.Heart, P(At(136), y + 60), 9));
        p.Text(
            f.Health.ToString(), At(fits ? 152 : 118 + MathF.Max(32, 338 * part) + 6), y + 68, 23, fits ? p.Ink : p.World.Tone(0), align);
        p.Fill(p.Ink, Icons.Outline(Icon.Shield, P(At(127), y + 88), 9));
        Parts.Bar(p, At(142, 200), y + 82, 200, 13, Parts.Share(f.Shield, f.MaxShield), Style.Steel, right);
    }

    /// <summary>The turn's time in the middle; the wind as one to five chevrons on the side it blows to.</summary>
    public static void Top(Paper p, float x, float y, int seconds, float part, int wind, Team turn)
    {
        var strip = Box(x - 215, y - 28, 430, 56, 28);
        Parts.Card(p, strip, p.World.Tone(3.4f));
        for (int i = 1; i <= 5; i++)
            foreach (int side in new[] { -1, 1 })
            {
                float cx = x + side * (66 + (i - 1) * 28), s = side * 9;
                var chevron = Poly(2, P(cx - s, y - 14), P(cx, y - 14), P(cx + s, y), P(cx, y + 14), P(cx - s, y + 14), P(cx, y));
                p.Fill(wind * side >= i ? p.Ink : Parts.Faint(p), chevron);
            }
        var disc = Disc(P(x, y), 50);
        Parts.Card(p, disc, turn.Color);
        p.Arc(P(x, y), 40, 9, 1, Parts.Faint(p));
        p.Arc(P(x, y), 40, 9, part, turn.Color);
        p.Text(seconds.ToString(), x, y + 14, 40, p.Ink, SKTextAlign.Center);
    }

    /// <summary>The button that stops the battle.</summary>
    public static void Pause(Paper p, float x, float y)
    {
        var button = Box(x, y, 72, 72, Style.Round);
        Parts.Card(p, button, p.World.Tone(3.4f));
        p.Fill(p.Ink, Box(x + 23, y + 21, 9, 30, 4), Box(x + 40, y + 21, 9, 30, 4));
    }

    /// <summary>The arrows one can choose from, 96 apart.</summary>
    public static void Quiver(Paper p, float x, float y, int selected, params (ArrowKind Kind, int Rarity)[] arrows)
    {
        for (int i = 0; i < arrows.Length; i++)
        {
            Parts.Slot(p, x + i * 96, y, 84, arrows[i].Rarity, i == selected);
            Arrow.Draw(p, P(x + i * 96 + 41, y + 43 - (i == selected ? 16 : 0)), 29, 45, arrows[i].Kind, false);
        }
    }
}
