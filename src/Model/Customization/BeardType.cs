namespace Kelthorn.Customization;

/// <summary>
/// Beards, masks and other items worn on the mouth or nose. <see cref="NoBeard"/> means that the archer wears none. Saved as numbers, so
/// existing values must never change.
/// </summary>
public enum BeardType
{
    None = 0,
    NoBeard = 1,
    Beard1 = 2,
    Beard2 = 3,
    Beard3 = 4,
    Beard4 = 5,
    Beard5 = 6,
    Beard6 = 7,
    Beard7 = 8,
    Beard8 = 9,
    Beard9 = 10,
    Beard10 = 11,
    Beard11 = 12,
    BeardSanta = 13,
    BeardFire = 14,
    BeardWater = 15,
    BeardJabot = 16,
    BeardKing = 17,
    MouthMaskBandana1 = 102,
    MouthMaskBandana2 = 103,
    MouthMaskMedical1 = 104,
    MouthMaskMedical2 = 105,
    MouthMaskMedical3 = 106,
    MouthMaskZeroBlue = 107,
    MouthMaskZeroGold = 108,
    MouthMaskZeroRed = 109,
    MouthMaskRoyal = 110,
    MouthMaskSimple = 111,
    MaskSpaceLegendary = 112,
    MaskSpaceEpic = 113,
    MaskSpaceRare = 114,
    NoseClown = 202,
    NosePig = 203,
    NosePigEpic = 204,
    BeakBird = 205,
    LipsWoman = 302,
    LipsDummyBlue = 303,
    LipsDummyPink = 304,
    LipsDummyGreen = 305,
}
