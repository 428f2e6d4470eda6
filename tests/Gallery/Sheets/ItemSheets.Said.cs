using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

internal static partial class ItemSheets
{
    private static readonly (string Name, float X, float Y, float Radius, float Turn)[][] flags =
    [
        [
            ("Bone", 0.5f, 0.62f, 0.35f, 0), ("Bone", 0.5f, 0.62f, 0.35f, 90), ("Skull", 0.5f, 0.42f, 0.28f, 0),
            ("Star", 0.12f, 0.14f, 0.08f, -10), ("Star", 0.88f, 0.14f, 0.08f, 10)],
        [("Rainbow", 0.42f, 0.34f, 0.34f, 0), ("CarBlue", 0.42f, 0.7f, 0.32f, 0)],
        [
            ("Guitar", 0.42f, 0.54f, 0.4f, -12), ("Lightning", 0.82f, 0.3f, 0.19f, 14), ("MusicalNote", 0.17f, 0.22f, 0.14f, -8),
            ("Star", 0.82f, 0.78f, 0.12f, 12)],
    ];

    public static SKImage Stickers()
    {
        const int columns = 12;
        const float step = (Style.W - 2 * SideMargin) / columns, row = 176, first = 130;
        Item[] items = [.. Items.Of(ItemKind.Sticker)];
        float flagsTop = first + items.Length / columns * row + 24;
        return CreateSheet(
            "Stickers", "large, and 36 pixels wide as on a flag in battle; a pale margin carries them on any cloth", (int)flagsTop + 590,
            p =>
        {
            SKColor[] cloths = [Team.You.Color, Team.Rival.Color, p.World.Tone(6.2f), Team.You.Dark, Team.Rival.Dark];
            for (int i = 0; i < items.Length; i++)
            {
                float x = SideMargin + i % columns * step, y = first + i / columns * row;
                if (i % columns == 0)
                    p.Fill(cloths[i / columns], Box(SideMargin, y, Style.W - 2 * SideMargin, row - 10, 12));
                Sticker.Draw(p, items[i], P(x + 64, y + 72), 44);
                Sticker.Draw(p, items[i], P(x + 134, y + 112), 16);
                string name = items[i].Name[7..];
                p.Text(
                    name, x + step / 2, y + 154, 20, i / columns == 2 || i / columns > 2 ? p.World.Tone(0) : p.Ink, SKTextAlign.Center,
                    heavy: false, maxWidth: step - 8);
            }

            for (int i = 0; i < flags.Length; i++)
            {
                float x = SideMargin + i * 624;
                Team team = i == 1 ? Team.Rival : Team.You;
                using var picture = Flag.Paint(p.World, flags[i]);
                DrawBackdrop(p, worlds[i], x, flagsTop, 600, 556, there =>
                {
                    Flag.Draw(there, P(x + 36, flagsTop + 1250), team, 0.9f, 1 + i * 1.4f, picture, Style.WorldUnit * 4.2f);
                    Flag.Draw(there, P(x + 486, flagsTop + 556), team, 0.8f, 1 + i * 1.4f, picture);
                });
            }
        });
    }

    /// <summary>
    /// Draws four frames of every emoji, with a column for each character. Below them, archers say phrases and show emoji.
    /// </summary>
    public static SKImage Emoji()
    {
        const int frames = 4;
        const float step = (Style.W - 2 * SideMargin + 18) / 3, cardWidth = step - 18, cell = cardWidth / frames, row = cell + 46, first = 130,
            speakersTop = first + 9 * row + 6;
        return CreateSheet("Emoji", "three casts, a few poses a line; code moves between them", (int)speakersTop + 620, p =>
        {
            string[] casts = ["Wispling", "Carrot", "Dummy"];
            for (int c = 0; c < 3; c++)
            {
                var cast = Items.Emoji.Where(e => e.Name.StartsWith("Emoji" + casts[c])).ToArray();
                for (int i = 0; i < cast.Length; i++)
                {
                    float x = SideMargin + c * step, y = first + i * row;
                    var card = Box(x, y, cardWidth, row - 14, 18);
                    CardParts.Card(p, card, Rarity.Colors[cast[i].Rarity], 6);
                    for (int f = 0; f < frames; f++)
                    {
                        p.Canvas.Save();
                        p.Canvas.ClipRect(SKRect.Create(x - 10, y - 10, cardWidth + 20, cell + 10));
                        cast[i].Draw(p, P(x + (f + 0.48f) * cell, y + cell * 0.56f), cell * 0.44f, f * cast[i].Duration / frames, Team.You);
                        p.Canvas.Restore();
                    }
                    p.Text(cast[i].Name[5..], x + 16, y + cell + 22, 20, p.Ink, heavy: false);
                }
            }

            float exampleTop = first + 8 * row;
            var line = Box(SideMargin, exampleTop, 2 * step - 18, row - 14, 18);
            p.Hole(p.World.Tone(7), 4, line);
            p.Text("One line makes one emoji", SideMargin + 24, exampleTop + 46, 26, p.World.Tone(0));
            p.Text(
                "EmojiWisplingHello  N  wispling  eyes happy  r .8,.1  >  r .56,.3  lean 5  >  r .86,.12  lean 0  >  r .56,.3  lean 5",
                SideMargin + 24, exampleTop + 88, 22, p.World.Tone(2), heavy: false);
            p.Text(
                "r and l are the hands, > begins the next pose, and every item of the table can be a prop.", SideMargin + 24, exampleTop + 124, 22,
                p.World.Tone(3), heavy: false);

            DrawBackdrop(p, PaperWorld.Castle, SideMargin, speakersTop, Style.W - 2 * SideMargin, 590, there =>
            {
                float ground = speakersTop + 560;
                (float X, int Face, Action<SKPoint> Say)[] speakers =
                [
                    (90, 1, m => Bubble.DrawPhrase(there, m, 1, "Nice shot!", Items.All["StickerRockSign"], Team.You)),
                    (430, 1, m => Bubble.DrawPhrase(
                        there, m, 1, "Das war ein wunderbarer Schuss, alle Achtung!", Items.All["StickerStar"], Team.You)),
                    (900, 1, m => Bubble.DrawEmojiBubble(there, m, 1, Items.Emoji.First(e => e.Name == "EmojiWisplingTongue"), 0, Team.You)),
                    (1330, -1, m => Bubble.DrawEmojiBubble(there, m, -1, Items.Emoji.First(e => e.Name == "EmojiDummyHearts"), 0.5f, Team.Rival)),
                    (1790, -1, m => Bubble.DrawPhrase(there, m, -1, "Какой прекрасный выстрел!", Items.All["StickerFire"], Team.Rival)),
                ];

                foreach (var (x, face, say) in speakers)
                {
                    Wispling.Still("idle", face > 0 ? Team.You : Team.Rival).Draw(there, P(SideMargin + x, ground));
                    say(P(SideMargin + x + face * 20, ground - 210));
                }
            });
        });
    }
}
