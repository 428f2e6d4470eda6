namespace Kelthorn.Tools.Economy.Model;

/// <summary>
/// What the pass of each month adds on levels 5, 10 ... 30, and two things at once for the great pass.
/// The sixth is not to be had elsewhere; it comes back with the month, a year later.
/// </summary>
internal static class Seasons
{
    private static readonly string[] themes =
    [
        "StickerHeadphonesBlue HatSoviet GlassesSkiWhite BowFeather OverheadHorns2 BeardWater + HatSpaceEpic MaskSpaceEpic",
        "StickerHi GlassesHeart HatFlowerViolet HatDiademOfLove BowRomantic StickerCupid + StickerBrokenHeart LipsWoman",
        "StickerChamomileRed EarsBunny HatFlowerYellow GlassesRoundGold FullMaskBunny OverheadAppleHatRed + BowCandy Beard10",
        "StickerStormCloud HeadPaperBag HatNoirBrown BowSpy EmojiWisplingHeadshot HatDivingHelmet + StickerUfo GlassesCyberGray",
        "StickerPear HatRobinhood Beard8 HairIroquois1 StickerBullFace BowSquid + OverheadAntennas FullMaskMasquer",
        "StickerIceCream HatBeer GlassesPilot BowCrab HatIndian HatSquid + StickerPineapple GlassesClassicTiger",
        "StickerLollyPop OverheadNimbus GlassesRoundSilver StickerSpiderWeb HatWizard GlassesHolo + EarsFeather4 BeardJabot",
        "StickerLightning HatFootballHelmet1 BeakBird StickerRockGuitar HatRomanHelmetSilver BowDragon + MouthMaskZeroRed HatGoggles",
        "StickerApple HatMedieval GlassesMedieval EarsFeather3 HatKnightHelmet BeardKing + HatCrown BowSteel",
        "StickerHalloweenPumpkin StickerHalloweenZombieFace HatBat BowHalloween HeadMarshmallow HeadPumpkin + StickerDemonFace OverheadUnicornHorn",
        "StickerBat HatNoirBlack GlassesMonocle HatHoodBlack GlassesNightVision1 FullMaskDragon + HatTrain Beard6",
        "StickerChristmasTree StickerChristmasPresent HatSanta HatWinterChristmas BowChristmas BeardFire + BeardSanta HatJester",
    ];

    private static readonly Item[][] items = [.. themes.Select(t => t.Split(' ').Where(w => w != "+").Select(Item.Of).ToArray())];

    public static Item[] Of(int month) => items[month - 1][..6];
    public static Item[] Great(int month) => items[month - 1][6..];
    public static bool IsOnlyThere(Item item) => items.Any(month => month[5] == item);
}
