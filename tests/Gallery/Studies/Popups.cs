using Kelthorn.Look;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>What lies over a page: the page blurred and in two of its tones, one card, its way out in the upper right corner.</summary>
internal static class Popups
{
    public static void Tip(Paper p)
    {
        MainMenu.Draw(p);
        Parts.Tip(p, P(MenuParts.GiftAt(3), MenuParts.Row - 12), "A place for a gift", "Win a duel to fill it.");
    }
}
