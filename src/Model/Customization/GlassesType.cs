namespace Kelthorn.Customization;

/// <summary>
/// Glasses, blindfolds and other eyewear. <see cref="NoGlasses"/> means that the archer wears none. Saved as numbers, so existing values
/// must never change.
/// </summary>
public enum GlassesType
{
    None = 0,
    NoGlasses = 1,
    GlassesClassicBlue = 2,
    GlassesClassicTiger = 3,
    GlassesNightVision1 = 4,
    GlassesNightVision2 = 5,
    GlassesBlindfoldRegularViolet = 6,
    GlassesBlindfoldRegularRed = 7,
    GlassesBlindfoldRegularOrange = 8,
    GlassesBlindfoldRegularBlue = 9,
    GlassesBlindfoldEpic = 10,
    GlassesMonocle = 11,
    GlassesHeart = 12,
    GlassesPirate = 13,
    GlassesRoundSilver = 14,
    GlassesRoundGold = 15,
    GlassesSkiWhite = 16,
    GlassesSkiPink = 17,
    GlassesCyberGray = 18,
    GlassesCyberYellow = 19,
    GlassesPilot = 20,
    GlassesBroken = 21,
    GlassesHolo = 22,
    GlassesMeh = 23,
    GlassesEearringsGold = 24,
    GlassesMedieval = 25,
    GlassesSpaceLegendary = 26,
    GlassesSpaceEpic = 27,
    GlassesSpaceRare = 28,
}
