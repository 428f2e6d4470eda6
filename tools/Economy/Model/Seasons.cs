namespace Kelthorn.Tools.Economy.Model;

/// <summary>Customisation items in each month's battle pass. The same items return every year.</summary>
internal static class Seasons
{
    /// <summary>
    /// Names of the battle pass items for each month. The first six are the rewards for every fifth level, from 5 to 30. The two after the
    /// plus sign come with the premium pass.
    /// </summary>
    private static readonly string[] itemNames =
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

    private static readonly CustomizationItem[][] items = [.. itemNames.Select(t => t.Split(' ').Where(w => w != "+").Select(CustomizationItem.Of).ToArray())];

    /// <summary>Returns a month's six battle pass items, which are the rewards for every fifth level, from 5 to 30.</summary>
    /// <param name="month">Month from 1 to 12.</param>
    public static CustomizationItem[] GetLevelItems(int month) => items[month - 1][..6];

    /// <summary>Returns a month's two additional items for the premium pass.</summary>
    /// <param name="month">Month from 1 to 12.</param>
    public static CustomizationItem[] GetPremiumItems(int month) => items[month - 1][6..];

    /// <summary>Whether the item is available only from the battle pass. True for each month's level 30 reward.</summary>
    public static bool IsExclusive(CustomizationItem item) => items.Any(month => month[5] == item);
}
