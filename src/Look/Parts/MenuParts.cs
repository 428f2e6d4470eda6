using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Parts of the camp that other pages use too. Quiet ones are cut into the dark paper that frames the screen; loud ones are cards that lie
/// on it.
/// </summary>
public static class MenuParts
{
    /// <summary>Top and height of the lowest row of the screen: gifts on the left, the next step on the right.</summary>
    public const float Row = 906, Size = 132;

    /// <summary>The player's plate: the level in a ring of experience, name and strength.</summary>
    public static void Plate(Paper p, float x, float y, string name, int level, int strength, float experience, Team team)
    {
        var card = Box(x, y, 330, 104, Style.Round);
        Parts.Card(p, card, team.Color);
        SKPoint at = P(x + 60, y + 52);
        p.Arc(at, 37, 11, 1, Parts.Faint(p));
        p.Arc(at, 37, 11, experience, Style.Gold);
        p.Text(level.ToString(), at.X, at.Y + 13, 36, p.Ink, SKTextAlign.Center);
        p.Text(name, x + 122, y + 46, 28, p.Ink, room: 190);
        Parts.Tagged(p, Icon.Strength, Letters.Number(strength), x + 122, y + 84, 28, p.Ink, flat: true);
    }

    /// <summary>A way to another page: icon on a low dark card, its name below.</summary>
    public static void Door(Paper p, float x, float y, Icon icon, string name, int news = 0, ControlState state = ControlState.Rest)
    {
        const float size = 92;
        PaperWorld w = p.World;
        float show = Parts.Show(state), up = y + Style.Strip - show;
        var card = Box(x - size / 2, up, size, size, Style.Round);
        Parts.Card(p, card, w.Tone(7.7f), show, w.Tone(state switch { ControlState.Hover => 5.5f, ControlState.Off => 6.7f, _ => 6 }));
        Icons.Draw(p, icon, P(x, up + size / 2), 30, state == ControlState.Off ? w.Tone(5.6f) : null);
        p.Text(name, x, y + size + 34, 22, w.Tone(state == ControlState.Off ? 4 : 1), SKTextAlign.Center, room: 160);
        if (news > 0)
            Parts.News(p, P(x + size / 2 - 4, up + 4), news);
    }

    /// <summary>The next step: the one gold button, always in this place.</summary>
    public static void Next(Paper p, string text)
    {
        var button = Box(1452, Row, 432, Size, Style.Round);
        Parts.Card(p, button, Style.GoldDark, 8, Style.Gold);
        p.Text(text, 1668, Row + 88, 66, p.Ink, SKTextAlign.Center, room: 384);
    }

    /// <summary>The middle of the place for gift number <paramref name="i"/>.</summary>
    public static float GiftAt(int i) => 36 + Size / 2 + i * (Size + 12);

    /// <summary>A place for a gift.</summary>
    /// <param name="text">Below the gift: the time it takes, or that it can be opened.</param>
    /// <param name="part">How far it has been opened.</param>
    public static void GiftSlot(Paper p, float x, float y, float size, GiftState state, int rarity, string text, float part = 0, ControlState control = ControlState.Rest)
    {
        const float show = 8;
        SKPoint at = P(x + size / 2, y + size / 2);
        var hole = Box(x, y, size, size, Style.Round);
        if (state == GiftState.Ready)
        {
            float shown = control == ControlState.Rest ? show : Parts.Show(control);
            p.Canvas.Save();
            p.Canvas.Translate(0, show - shown);
            Parts.Card(p, hole, Style.Gold, shown, Parts.ButtonFace(p, control, gold: false));
            Gift.Draw(p, at - P(0, 10), size * 0.3f, rarity, 0.6f);
            p.Text(text, at.X, y + size - 12, 23, p.Ink, SKTextAlign.Center, room: size - 16);
            p.Canvas.Restore();
            return;
        }
        float floor = control switch { ControlState.Hover => 7, ControlState.Pressed => 7.9f, _ => 7.6f };
        p.Hole(p.World.Tone(floor), 4, hole);
        if (state == GiftState.Empty)
        {
            p.Fill(p.World.Tone(floor - 0.6f), Gift.Outline(at + P(0, 4), size * 0.27f));
            return;
        }
        if (state == GiftState.Opening)          // the floor rises until the gift is open
        {
            p.Canvas.Save();
            p.Canvas.ClipPath(hole, antialias: true);
            p.Fill(p.World.Tone(5), Box(x, y + size * (1 - part), size, size * part));
            p.Canvas.Restore();
            p.HoleEdge(4, hole);
        }
        Gift.Draw(p, P(at.X, y + 54), size * 0.26f, rarity);
        bool locked = state == GiftState.Locked;
        float wide = p.Text(
            text, at.X + (locked ? 13 : 0), y + size - 16, 22, p.World.Tone(locked ? 2 : 0), SKTextAlign.Center, room: size - 16);
        if (locked)
            p.Fill(p.World.Tone(2), Icons.Outline(Icon.Lock, P(at.X - wide / 2 - 4, y + size - 24), 11));
    }

    /// <summary>The season looks out from behind the next step: its level, the way to the next one, tokens.</summary>
    public static void Season(Paper p, string name, int level, float part, int tokens)
    {
        const float x = 1452, y = 818, w = 432;
        var card = Box(x, y, w, 140, Style.Round);
        Parts.Card(p, card, p.World.Tone(7.7f), Style.Strip, p.World.Tone(6));
        Icons.Draw(p, Icon.Star, P(x + 50, y + 42), 38);
        p.Text($"{level}", x + 50, y + 54, 25, p.Ink, SKTextAlign.Center);
        float count = Letters.Width($"{tokens}", 23);
        p.Text($"{tokens}", x + w - 24, y + 38, 23, p.World.Tone(0), SKTextAlign.Right);
        Icons.Draw(p, Icon.Token, P(x + w - 24 - count - 20, y + 30), 13);
        p.Text(name, x + 102, y + 38, 23, p.World.Tone(0), room: w - 102 - 24 - count - 52);
        Parts.Bar(p, x + 100, y + 54, w - 124, 18, part, Style.Gold);
    }
}
