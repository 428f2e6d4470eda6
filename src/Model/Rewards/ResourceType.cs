namespace Kelthorn.Rewards;

/// <summary>Currencies, then the cards that upgrades cost: 4 to 17 for the arrows, 18 to 23 for the rest of the gear. Stored as a number: never change one. 24 to 52 are free for new cards.</summary>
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

    /// <summary>A card that nothing asks for any more.</summary>
    Tire = 53,
    TokenBP = 54,
}
