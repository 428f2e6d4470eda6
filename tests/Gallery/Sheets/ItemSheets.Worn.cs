using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

internal static partial class ItemSheets
{
    /// <summary>Draws a range of the hats and other headwear, enlarged and at battle size in front of the arenas' scenery.</summary>
    public static SKImage Heads(int sheetNumber, Range itemRange)
    {
        Item[] items = Items.Of(ItemKind.Head).ToArray()[itemRange];
        const int columns = 7;
        const float step = (Style.W - 2 * SideMargin + 14) / columns, cardWidth = step - 14, cardHeight = 340, row = cardHeight + 142;
        int rows = (items.Length + columns - 1) / columns;

        return CreateSheet(
            $"Heads {sheetNumber}", "150 pixels a head, and below, on the real backdrops, 51 as in battle", (int)(120 + rows * row + 10),
            p =>
        {
            for (int r = 0; r < rows; r++)
            {
                var rowItems = items.Skip(r * columns).Take(columns).ToArray();
                float y = 130 + r * row;
                for (int i = 0; i < rowItems.Length; i++)
                    DrawWindow(p, SideMargin + i * step, y, cardWidth, cardHeight, rowItems[i].Rarity, rowItems[i].Name);
                for (int i = 0; i < rowItems.Length; i++)
                    new Outfit(rowItems[i]).Draw(p, P(SideMargin + i * step + cardWidth / 2, y + 214), 150);

                DrawBackdrop(p, worlds[r % 3], SideMargin, y + cardHeight + 14, rowItems.Length * step - 14, 110, there =>
                {
                    for (int i = 0; i < rowItems.Length; i++)
                        new Outfit(rowItems[i]).Draw(there, P(SideMargin + i * step + cardWidth / 2, y + cardHeight + 96), 51);
                });
            }
        });
    }

    /// <summary>
    /// Draws glasses, beards and masks on bare heads. Combinations with headwear below them show which items hide others.
    /// </summary>
    public static SKImage Faces()
    {
        const int columns = 8;
        const float step = (Style.W - 2 * SideMargin + 12) / columns, cardWidth = step - 12, cardHeight = 250, row = cardHeight + 22, first = 130;
        Item[] items = [.. Items.Of(ItemKind.Glasses), .. Items.Of(ItemKind.Beard)];
        float combinationsTop = first + items.Length / columns * row + 20;
        (string Rule, string[] Names)[] combinations =
        [
            ("All three show", ["HatCapRed", "GlassesPilot", "Beard7"]), ("A beard over all", ["HatWizard", "GlassesRoundGold", "Beard10"]),
            ("A hood hides beards", ["HatHoodBlack", "GlassesSkiWhite", "Beard3"]),
                ("Closed: hides both", ["HatKnightHelmet", "GlassesHeart", "Beard5"]),
            ("The tip stands free", ["EarsCatPink", "GlassesHeart", "NosePig"]),
                ("A set of one colour", ["HatSpaceRare", "GlassesSpaceEpic", "MaskSpaceEpic"]),
            ("Brim over glasses", ["HatNoirBrown", "GlassesMonocle", "Beard9"]),
                ("All three show", ["HatKingCrown", "GlassesPirate", "BeardKing"]),
        ];

        return CreateSheet(
            "Faces", "27 pairs of glasses, 37 beards, masks, noses and lips; below, with hats, what hides what", (int)combinationsTop + 510, p =>
        {
            for (int i = 0; i < items.Length; i++)
            {
                float x = SideMargin + i % columns * step, y = first + i / columns * row;
                DrawWindow(p, x, y, cardWidth, cardHeight, items[i].Rarity, items[i].Name.Replace("Glasses", "").Replace("MouthMask", ""));
                Outfit.Of(items[i].Name).Draw(p, P(x + cardWidth / 2 + 4, y + 120), 106);
            }

            for (int i = 0; i < combinations.Length; i++)
            {
                float x = SideMargin + i * step;
                DrawWindow(p, x, combinationsTop, cardWidth, 330, 0, combinations[i].Rule);
                Outfit.Of(combinations[i].Names).Draw(p, P(x + cardWidth / 2, combinationsTop + 186), 118);
            }

            DrawBackdrop(p, PaperWorld.Castle, SideMargin, combinationsTop + 350, Style.W - 2 * SideMargin, 124, there =>
            {
                for (int i = 0; i < combinations.Length; i++)
                    Outfit.Of(combinations[i].Names).Draw(there, P(SideMargin + i * step + cardWidth / 2, combinationsTop + 434), 51, i % 2 == 0 ? 1 : -1);
            });
        });
    }

    /// <summary>Draws every bow at rest and fully drawn, and below that, in the hands of archers.</summary>
    public static SKImage Bows()
    {
        const int columns = 8;
        const float step = (Style.W - 2 * SideMargin + 12) / columns, cardWidth = step - 12, cardHeight = 316, row = cardHeight + 22, first = 130,
            archersTop = first + 2 * row + 8;
        Item[] items = [.. Items.Of(ItemKind.Bow)];

        return CreateSheet(
            "Bows", "at rest and fully drawn: cut straight, bent by the string, which keeps its length", (int)archersTop + 2 * 250 + 22, p =>
        {
            for (int i = 0; i < items.Length; i++)
            {
                float x = SideMargin + i % columns * step, y = first + i / columns * row;
                DrawWindow(p, x, y, cardWidth, cardHeight, items[i].Rarity, items[i].Name);
                foreach (var (at, pull) in new[] { (66f, 0f), (cardWidth - 36, 1) })
                {
                    SKPoint hand = P(x + at, y + 148);
                    Bow.DrawString(p, items[i], hand, 88, 1, 0, pull);
                    Bow.Draw(p, items[i], hand, 88, 1, 0, pull);
                }
            }

            for (int r = 0; r < 2; r++)
                DrawBackdrop(p, worlds[r], SideMargin, archersTop + r * 250, Style.W - 2 * SideMargin, 236, there =>
                {
                    for (int i = 0; i < columns; i++)
                    {
                        Outfit outfit = new(bow: items[r * columns + i]);
                        Wispling archer = i % 4 == 3
                            ? Wispling.Still("idle", Team.You, outfit)
                            : Wispling.Aiming(10 + i % 4 * 18, Team.You, outfit);
                        archer.Draw(there, P(SideMargin + i * step + cardWidth / 2 - 10, archersTop + r * 250 + 218));
                    }
                });
        });
    }
}
