using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>What lies over a page: the page blurred and in two of its tones, one card, its way out in the upper right corner.</summary>
internal static class Popups
{
    public static void Name(Paper p)
    {
        Parts.Behind(p, MainMenu.Draw);
        Cast.Marrow.Outfit.Draw(p, P(960, 300), 150);
        SKRect r = Parts.Popup(p, 720, 400, "What is your name?", close: false);
        var field = Box(r.Left + 48, r.Top + 122, r.Width - 96, 96, 18);
        p.Hole(p.World.Tone(7), 4, field);
        float end = r.Left + 76 + p.Text("Marrow", r.Left + 76, r.Top + 186, 40, p.World.Tone(0));
        p.Fill(Style.Gold, Box(end + 6, r.Top + 146, 4, 48, 2));
        p.Text("6 / 12", r.Right - 76, r.Top + 180, 23, p.World.Tone(2), SKTextAlign.Right, heavy: false);
        Parts.Button(p, r.Left + 48, r.Bottom - 48 - 88, r.Width - 96, 88, "That's me", gold: true);
    }

    public static void Settings(Paper p)
    {
        Parts.Behind(p, MainMenu.Draw);
        SKRect r = Parts.Popup(p, 960, 780, "Settings");
        string[] names = ["Music", "Sound", "Notifications", "Language", "Frames a second"];
        Icon[] icons = [Icon.Music, Icon.Sound, Icon.Bell, Icon.Globe, Icon.Frames];
        for (int i = 0; i < 5; i++)
        {
            float y = r.Top + 184 + i * 116, right = r.Right - 64;
            p.Fill(p.Ink, Icons.Outline(icons[i], P(r.Left + 92, y), 24));
            p.Text(names[i], r.Left + 144, y + 10, 28, p.Ink, room: 400);
            if (i < 3)
                Parts.Switch(p, right - 128, y - 32, i != 2);
            else if (i == 3)
                Parts.Button(p, right - 300, y - 36, 300, 72, "English");
            else
                Parts.Choice(p, right - 300, y - 36, 300, 1, "30", "60");
        }
    }

    public static void Tip(Paper p)
    {
        MainMenu.Draw(p);
        Parts.Tip(p, P(MenuParts.GiftAt(3), MenuParts.Row - 12), "A place for a gift", "Win a duel to fill it.");
    }
}
