namespace Kelthorn.Customization;

/// <summary>Bow designs. Saved as numbers, so existing values must never change.</summary>
public enum BowType
{
    BowSimple = 0,
    BowAngel = 1,
    BowSpy = 2,
    BowCandy = 3,
    BowCrab = 4,
    BowCyborg = 5,
    BowDragon = 6,
    BowFeather = 7,
    BowSteel = 8,
    BowStick = 9,
    BowHalloween = 10,
    BowSquid = 11,
    BowChristmas = 12,
    BowKing = 13,
    BowRomantic = 14,
    BowSpaceLegendary = 15,
}
