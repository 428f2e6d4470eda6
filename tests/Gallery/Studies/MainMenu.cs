/*
 * Draws the main menu in three layers: the camp, the archer with his flag, and the overlay of
 * plates, doors and buttons. Draw runs them in that order, so the overlay lies on top. Archer and
 * Overlay can also be called alone, which lets a caller redraw the moving part and keep the rest.
 */
using Kelthorn.Look;

namespace Kelthorn.Gallery.Studies;

/// <summary>The camp: the player's archer in the light, everything else on the dark paper round him.</summary>
internal static class MainMenu
{
    public static void Draw(Paper p)
    {
        Camp.Menu(p);
        Archer(p, Wispling.Still("hero", Team.You, Cast.Marrow.Outfit), 0.2f);
        Overlay(p);
    }

    /// <summary>Live: the only thing that is drawn every frame.</summary>
    public static void Archer(Paper p, Wispling archer, float time)
    {
        // Comes before the archer, so he stands in front of it. The time only drives the wave.
        Flag.Draw(p, Camp.Pole, Team.You, -0.7f, time * 6, u: Style.Unit * 2.05f);
        archer.Draw(p, Camp.Stand, 152);
    }

    /// <summary>Kept, until a value changes.</summary>
    public static void Overlay(Paper p)
    {
        MenuParts.Plate(p, Style.Side, Style.Top, "Marrow", 12, 1240, 0.62f, Team.You);
        // Placed from the right edge inwards; the purse then ends 18 left of the gear.
        float gear = Style.W - Style.Side - Style.Touch;
        Parts.Button(p, gear, Style.Top, Icon.Gear);
        Parts.Purse(p, Cast.Purse, right: gear - 18);
        (Icon, string, int)[] left = [(Icon.Calendar, "Daily", 1), (Icon.Video, "Free", 2), (Icon.Royal, "Royal", 0)],
            right = [(Icon.Offer, "Offers", 0), (Icon.Shop, "Shop", 0), (Icon.Chest, "Chests", 3)];
        for (int i = 0; i < 3; i++)
        {
            // Both columns share one index, so left and right need three entries each. The rows
            // lie at 176, 318 and 460.
            MenuParts.Door(p, 104, 176 + i * 142, left[i].Item1, left[i].Item2, left[i].Item3);
            MenuParts.Door(p, Style.W - 104, 176 + i * 142, right[i].Item1, right[i].Item2, right[i].Item3);
        }
        Cast.Gifts(p);
        (Icon, string)[] own = [(Icon.Upgrade, "Upgrades"), (Icon.Hat, "Wardrobe"), (Icon.Quiver, "Quiver")];
        for (int i = 0; i < 3; i++)
            MenuParts.Door(p, 1032 + (i - 1) * 156, MenuParts.Row, own[i].Item1, own[i].Item2);
        MenuParts.Season(p, "The Long Frost", 11, 0.4f, 12);
        MenuParts.Next(p, "Play");
    }
}
