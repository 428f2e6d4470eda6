using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

internal static partial class ItemSheets
{
    /// <summary>Draws hats and other headwear, enlarged and at battle size in front of the arenas' scenery.</summary>
    public static SKImage Heads(int number, Range range)
    {
        Item[] items = Items.Of(ItemKind.Head).ToArray()[range];
        const int columns = 7;
        const float step = (Style.W - 2 * Side + 14) / columns, wide = step - 14, high = 340, row = high + 142;
        int rows = (items.Length + columns - 1) / columns;

        return New(
            $"Heads {number}", "150 pixels a head, and below, on the real backdrops, 51 as in battle", (int)(120 + rows * row + 10),
            p =>
        {
            for (int r = 0; r < rows; r++)
            {
                var line = items.Skip(r * columns).Take(columns).ToArray();
                float y = 130 + r * row;
                for (int i = 0; i < line.Length; i++)
                    Window(p, Side + i * step, y, wide, high, line[i].Rarity, line[i].Name);
                for (int i = 0; i < line.Length; i++)
                    new Outfit(line[i]).Draw(p, P(Side + i * step + wide / 2, y + 214), 150);

                Sky(p, worlds[r % 3], Side, y + high + 14, line.Length * step - 14, 110, there =>
                {
                    for (int i = 0; i < line.Length; i++)
                        new Outfit(line[i]).Draw(there, P(Side + i * step + wide / 2, y + high + 96), 51);
                });
            }
        });
    }

    /// <summary>Draws glasses, beards and masks on bare heads. Below are combinations with headwear, which show what hides what.</summary>
    public static SKImage Faces()
    {
        const int columns = 8;
        const float step = (Style.W - 2 * Side + 12) / columns, wide = step - 12, high = 250, row = high + 22, first = 130;
        Item[] items = [.. Items.Of(ItemKind.Glasses), .. Items.Of(ItemKind.Beard)];
        float below = first + items.Length / columns * row + 20;
        (string Rule, string[] Names)[] together =
        [
            ("All three show", ["HatCapRed", "GlassesPilot", "Beard7"]), ("A beard over all", ["HatWizard", "GlassesRoundGold", "Beard10"]),
            ("A hood hides beards", ["HatHoodBlack", "GlassesSkiWhite", "Beard3"]),
                ("Closed: hides both", ["HatKnightHelmet", "GlassesHeart", "Beard5"]),
            ("The tip stands free", ["EarsCatPink", "GlassesHeart", "NosePig"]),
                ("A set of one colour", ["HatSpaceRare", "GlassesSpaceEpic", "MaskSpaceEpic"]),
            ("Brim over glasses", ["HatNoirBrown", "GlassesMonocle", "Beard9"]),
                ("All three show", ["HatKingCrown", "GlassesPirate", "BeardKing"]),
        ];

        return New(
            "Faces", "27 pairs of glasses, 37 beards, masks, noses and lips; below, with hats, what hides what", (int)below + 510, p =>
        {
            for (int i = 0; i < items.Length; i++)
            {
                float x = Side + i % columns * step, y = first + i / columns * row;
                Window(p, x, y, wide, high, items[i].Rarity, items[i].Name.Replace("Glasses", "").Replace("MouthMask", ""));
                Outfit.Of(items[i].Name).Draw(p, P(x + wide / 2 + 4, y + 120), 106);
            }

            for (int i = 0; i < together.Length; i++)
            {
                float x = Side + i * step;
                Window(p, x, below, wide, 330, 0, together[i].Rule);
                Outfit.Of(together[i].Names).Draw(p, P(x + wide / 2, below + 186), 118);
            }

            Sky(p, PaperWorld.Castle, Side, below + 350, Style.W - 2 * Side, 124, there =>
            {
                for (int i = 0; i < together.Length; i++)
                    Outfit.Of(together[i].Names).Draw(there, P(Side + i * step + wide / 2, below + 434), 51, i % 2 == 0 ? 1 : -1);
            });
        });
    }

    /// <summary>Draws every bow at rest and fully drawn. Below, archers hold them.</summary>
    public static SKImage Bows()
    {
        const int columns = 8;
        const float step = (Style.W - 2 * Side + 12) / columns, wide = step - 12, high = 316, row = high + 22, first = 130,
            below = first + 2 * row + 8;
        Item[] items = [.. Items.Of(ItemKind.Bow)];

        return New(
            "Bows", "at rest and fully drawn: cut straight, bent by the string, which keeps its length", (int)below + 2 * 250 + 22, p =>
        {
            for (int i = 0; i < items.Length; i++)
            {
                float x = Side + i % columns * step, y = first + i / columns * row;
                Window(p, x, y, wide, high, items[i].Rarity, items[i].Name);
                foreach (var (at, pull) in new[] { (66f, 0f), (wide - 36, 1) })
                {
                    SKPoint hand = P(x + at, y + 148);
                    Bow.DrawString(p, items[i], hand, 88, 1, 0, pull);
                    Bow.Draw(p, items[i], hand, 88, 1, 0, pull);
                }
            }

            for (int r = 0; r < 2; r++)
                Sky(p, worlds[r], Side, below + r * 250, Style.W - 2 * Side, 236, there =>
                {
                    for (int i = 0; i < columns; i++)
                    {
                        Outfit outfit = new(bow: items[r * columns + i]);
                        Wispling archer = i % 4 == 3
                            ? Wispling.Still("idle", Team.You, outfit)
                            : Wispling.Aiming(10 + i % 4 * 18, Team.You, outfit);
                        archer.Draw(there, P(Side + i * step + wide / 2 - 10, below + r * 250 + 218));
                    }
                });
        });
    }
}
