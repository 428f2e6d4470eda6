namespace Kelthorn.Rewards;

/// <summary>
/// A currency, or an upgrade material that players collect as cards. Materials 4 to 17 are for arrows, and 18 to 23 are for other
/// equipment. Stored as a number, so never change existing values. Numbers 24 to 52 are free for new materials.
/// </summary>
public enum ResourceType
{
    Coins = 0,
    Gems = 1,
    Keys = 2,
    Dust = 3,
    Feather = 4,
    Ember = 5,
    Seed = 6,
    BlackPowder = 7,
    IceShard = 8,
    CopperCoil = 9,
    MoonSilver = 10,
    Whetstone = 11,
    Lens = 12,
    Thorn = 13,
    SourSap = 14,
    BatWing = 15,
    WhiteSalt = 16,
    Veil = 17,
    RedMoss = 18,
    YewStave = 19,
    SteelPlate = 20,
    BannerSilk = 21,
    Strap = 22,
    IronRing = 23,

    /// <summary>A material that is no longer used by any upgrade.</summary>
    Tire = 53,
    TokenBP = 54,
}
