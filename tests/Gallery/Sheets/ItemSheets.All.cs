using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

internal static partial class ItemSheets
{
    /// <summary>Draws all items and emoji in a grid, with a few phrases below them.</summary>
    public static SKImage DrawAllItems()
    {
        const int columns = 24, rows = 12;
        const float w = Style.W / columns, h = Style.H / rows;
        using var surface = SKSurface.Create(new SKImageInfo((int)Style.W, (int)Style.H));
        using var p = new Paper(surface.Canvas, PaperWorld.Castle);
        surface.Canvas.Clear(p.World.Tone(1.4f));
        p.Grain();

        int i = 0;
        SKPoint Next(float verticalFraction)
        {
            var at = P((i % columns + 0.5f) * w, (i / columns + verticalFraction) * h);
            i++;
            return at;
        }

        foreach (var item in Items.Of(ItemKind.Head).Concat(Items.Of(ItemKind.Glasses)).Concat(Items.Of(ItemKind.Beard)))
            Outfit.Of(item.Name).Draw(p, Next(0.66f), 40);
        foreach (var item in Items.Of(ItemKind.Bow))
        {
            SKPoint hand = Next(0.5f) + P(14, 0);
            Bow.DrawString(p, item, hand, 31, 1, 0, 0.5f);
            Bow.Draw(p, item, hand, 31, 1, 0, 0.5f);
        }
        foreach (var item in Items.Of(ItemKind.Sticker))
            Sticker.Draw(p, item, Next(0.5f), 28);
        foreach (var emoji in Items.Emoji)
            emoji.Draw(p, Next(0.44f), 33, emoji.Duration * 0.7f, Team.You);

        p.Canvas.Scale(0.66f);
        foreach (var (x, text, mood) in new[] {
            (14f, "Well shot!", "Star"), (16.7f, "Is it my turn?", "Worm"), (20f, "and 60 phrases more", "Hi") })
            Bubble.DrawPhrase(p, P(x * w / 0.66f, (Style.H - 4) / 0.66f), 1, text, Items.All["Sticker" + mood], Team.You);
        return surface.Snapshot();
    }

    /// <summary>Draws a group of archers with different items, between two flags and above a wall of stickers.</summary>
    public static SKImage DrawGroupPicture()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)Style.W, (int)Style.H));
        using var p = new Paper(surface.Canvas, PaperWorld.Castle);
        const float ground = 930;
        Scenery.DrawWorld(p, DuelParts.CalmScenery);
        p.Grain();
        var ledge = Box(-20, ground, Style.W + 40, 300);
        p.Shadow(12, 8, ledge);
        p.Cut(p.World.Tone(7.2f), p.World.Tone(1), P(0, -1), 4, ledge);

        using SKImage skull = Flag.Paint(p.World, flags[0]), car = Flag.Paint(p.World, flags[1]);
        Flag.Draw(p, P(30, ground), Team.You, 0.8f, 1, skull, Style.WorldUnit * 1.9f);
        Flag.Draw(p, P(1890, ground), Team.Rival, -0.8f, 2, car, Style.WorldUnit * 1.9f);

        string[][] looks =
        [
            ["HatWizard", "Beard10", "BowDragon"], ["EarsCatPink", "GlassesHeart", "BowCandy"], ["HatKnightHelmet", "BowSteel"],
                ["HairIroquois1", "GlassesClassicBlue", "BowCyborg"], ["HatKingCrown", "Beard1", "BowKing"],
            ["HatHoodPink", "GlassesRoundGold", "BowRomantic"], ["HatBeer", "Beard3", "BowStick"], ["HeadPumpkin", "BowHalloween"],
                ["HatSquid", "GlassesPirate", "BowSquid"],
        ];

        for (int i = 0; i < looks.Length; i++)
        {
            bool isOnLeft = i < 5;
            Team team = isOnLeft ? Team.You : Team.Rival;
            Outfit outfit = Outfit.Of(looks[i]);
            Wispling archer = i switch
            {
                0 or 8 => Wispling.Aiming(34, team, outfit),
                3 => Wispling.Still("win", team, outfit, variant: 2),
                5 => Wispling.Still("cheer", team, outfit),
                _ => Wispling.Still("hero", team, outfit),
            };
            archer.Draw(p, P(150 + i * 202, ground), 91);
        }

        Bubble.DrawPhrase(p, P(590, 570), 1, "Smile, everybody!", Items.All["StickerStar"], Team.You);
        Bubble.DrawEmojiBubble(p, P(1420, 545), -1, Items.Emoji.First(e => e.Name == "EmojiCarrotGiveWink"), 0.9f, Team.Rival);
        string[] stickerNames = [
            "Apple", "Skull", "Lightning", "Cat", "Rainbow", "Guitar", "Heart", "Ufo", "Pear", "Fire", "Shark", "Cupid", "StormCloud",
            "CarOrange", "Star", "Gamepad"];
        for (int i = 0; i < stickerNames.Length; i++)
            Sticker.Draw(p, Items.All["Sticker" + stickerNames[i]], P(66 + i * 119, ground + 78), 40, (i * 37 % 5 - 2) * 5);
        return surface.Snapshot();
    }

    /// <summary>
    /// Draws a sheet that explains the item table: a hat built up shape by shape, and other items beside their definitions.
    /// </summary>
    public static SKImage DrawTableExamples()
    {
        (string Words, string Line)[] steps =
        [
            ("brim 1.5 plum @0,.28", "brim 1.5 plum @0,.28"),
                ("/ thorn .9 1.3 -.35 plum @0,.3", "brim 1.5 plum @0,.28 / thorn .9 1.3 -.35 plum @0,.3"),
            ("+ band .5 .13 gold", "brim 1.5 plum @0,.28 / thorn .9 1.3 -.35 plum @0,.3 + band .5 .13 gold"),
            ("+ star .1 gold @.08,.8", "brim 1.5 plum @0,.28 / thorn .9 1.3 -.35 plum @0,.3 + band .5 .13 gold + star .1 gold @.08,.8"),
            ("+ star .07 gold @-.12,1.08", Items.All["HatWizard"].Definition),
        ];
        string[] names =
        [
            "HatCapRed", "HatRoadcone", "HatNoirBrown", "HatWinterPink", "HatHeadband4", "HatMilitaryHelmet2", "HatConstructionHelmet",
                "HairIroquois1", "HatFlowerYellow", "HeadPumpkin", "EarsCatBlack", "OverheadHorns",
            "GlassesRoundGold", "GlassesBlindfoldRegularRed", "Beard2", "BeardFire", "LipsDummyBlue", "NosePigEpic", "BowSimple",
                "BowCandy", "BowFeather", "StickerHeart", "StickerCarBlue", "StickerLightning",
        ];
        const float row = 132, first = 610;
        return CreateSheet(
            "The table", "one line, one item: \"/\" lays a new piece, \"+\" pastes on it, \"-\" cuts out of it",
            (int)(first + names.Length / 2 * row) + 30, p =>
        {
            float stepWidth = (Style.W - 2 * SideMargin + 14) / steps.Length;
            for (int i = 0; i < steps.Length; i++)
            {
                float x = SideMargin + i * stepWidth;
                var card = Box(x, 130, stepWidth - 14, 440, 18);
                CardParts.Card(p, card, p.World.Tone(3.4f), 7);
                new Outfit(Items.Create("step", ItemKind.Head, steps[i].Line)).Draw(p, P(x + stepWidth / 2, 430), 170);
                p.Text(steps[i].Words, x + stepWidth / 2 - 7, 552, 20, p.Ink, SKTextAlign.Center);
            }

            for (int i = 0; i < names.Length; i++)
            {
                Item item = Items.All[names[i]];
                float x = SideMargin + i / (names.Length / 2) * 932, y = first + i % (names.Length / 2) * row;
                var card = Box(x, y, 916, row - 16, 18);
                CardParts.Card(p, card, Rarity.Colors[item.Rarity], 6);
                SKPoint at = P(x + 76, y + 68);

                if (item.Kind == ItemKind.Sticker)
                    Sticker.Draw(p, item, at - P(0, 10), 42);
                else if (item.Kind == ItemKind.Bow)
                {
                    Bow.DrawString(p, item, at + P(20, -10), 40, 1, 0, 0.7f);
                    Bow.Draw(p, item, at + P(20, -10), 40, 1, 0, 0.7f);
                }
                else
                    Outfit.Of(item.Name).Draw(p, at, 60);
                p.Text(item.Name, x + 160, y + 38, 24, p.Ink);

                string remainingText = item.Definition;
                for (int line = 0; remainingText != ""; line++)
                {
                    int lineLength = remainingText.Length <= 74 ? remainingText.Length : remainingText.LastIndexOf(' ', 74);
                    p.Text(remainingText[..lineLength], x + 160, y + 68 + line * 27, 20, p.Ink, heavy: false);
                    remainingText = remainingText[lineLength..].Trim();
                }
            }
        });
    }
}
