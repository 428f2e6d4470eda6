using Kelthorn.Shop;

namespace Kelthorn.Customization;

/// <summary>Converts old hat IDs to current items. In the first version of the game, hats included glasses and beards.</summary>
public static class OldHats
{
    /// <summary>The current items, indexed by <see cref="OldHatType"/>.</summary>
    private static readonly SkinObject[] items =
    [
        Of(HatType.NoHat), Of(BeardType.Beard1), Of(BeardType.Beard2), Of(BeardType.Beard3), Of(BeardType.Beard4), Of(BeardType.Beard5),
        Of(BeardType.Beard6), Of(BeardType.Beard7), Of(BeardType.Beard8), Of(BeardType.Beard9), Of(BeardType.Beard10), Of(BeardType.Beard11),
        Of(BeardType.MouthMaskBandana1), Of(BeardType.MouthMaskBandana2), Of(HatType.HatChina), Of(HatType.HatCylinderBlack),
        Of(HatType.HatCylinderUSA), Of(HatType.HatFootballHelmet1), Of(HatType.HatFootballHelmet2), Of(GlassesType.GlassesClassicTiger),
        Of(HatType.HatGoggles), Of(HatType.HairCrooner), Of(HatType.HairGirl1), Of(HatType.HairIroquois1), Of(HatType.HairOldman),
        Of(HatType.HairMogul), Of(HatType.HatIndian), Of(HatType.FullMaskIron1), Of(HatType.FullMaskIron2), Of(HatType.HatMilitaryHelmet1),
        Of(HatType.HatMilitaryHelmet2), Of(HatType.HatMilitaryHelmet3), Of(GlassesType.GlassesNightVision1), Of(GlassesType.GlassesNightVision2),
        Of(HatType.HatRoadcone), Of(HatType.HatRobinhood), Of(HatType.HatRomanHelmetGold), Of(HatType.HatRomanHelmetSilver),
        Of(HatType.HatSpartanHelmet), Of(HatType.FullMaskDragon), Of(HatType.FullMaskBunny), Of(HatType.HeadMarshmallow), Of(HatType.HatPan),
        Of(HatType.HeadPaperBag), Of(HatType.HatTrain), Of(HatType.HeadTv), Of(HatType.HeadYellow), Of(HatType.HatBeer), Of(HatType.HatDivingHelmet),
        Of(HatType.EarsHeadphones), Of(HatType.HairBob), Of(HatType.HairGirl2), Of(HatType.HatBat), Of(HatType.HatCapBlack), Of(HatType.HatCapRed),
        Of(HatType.HatCapWoman), Of(HatType.HatConstructionHelmet), Of(HatType.HatCopBlack), Of(HatType.HatCopPink), Of(HatType.HatCrown),
        Of(HatType.EarsFeather1), Of(HatType.EarsFeather2), Of(HatType.EarsFeather3), Of(HatType.EarsFeather4), Of(HatType.HatFlowerViolet),
        Of(HatType.HatFlowerYellow), Of(HatType.FullMaskMasquer), Of(HatType.HatHeadband1), Of(HatType.HatHeadband2), Of(HatType.HatHeadband3),
        Of(HatType.HatHeadband4), Of(HatType.HatHeadband5), Of(HatType.HatHeadband6), Of(HatType.HatHeadband7), Of(HatType.HatHeadband8),
        Of(HatType.HatHeadband9), Of(HatType.HatHeadband10), Of(HatType.HatHeadbandWoman1), Of(HatType.HatHeadbandWoman2),
        Of(HatType.HatHeadbandWoman3), Of(HatType.HatHeadbandWoman4), Of(HatType.HatHeadbandWoman5), Of(HatType.HatHeadbandWoman6),
        Of(HatType.OverheadHorns), Of(HatType.HatJester), Of(HatType.OverheadNimbus), Of(HatType.HatNoirBlack), Of(HatType.HatNoirBrown),
        Of(HatType.HatHoodBlack), Of(HatType.HatHoodPink), Of(HatType.HatSoviet), Of(HatType.HatWinterBlack), Of(HatType.HatWinterBlue),
        Of(HatType.HatWinterGreen), Of(HatType.HatWinterPink), Of(HatType.HatWinterRed), Of(GlassesType.GlassesBlindfoldRegularViolet),
        Of(GlassesType.GlassesBlindfoldRegularRed), Of(GlassesType.GlassesBlindfoldRegularOrange), Of(GlassesType.GlassesBlindfoldEpic),
        Of(GlassesType.GlassesBlindfoldRegularBlue), Of(GlassesType.GlassesMonocle), Of(GlassesType.GlassesRoundGold),
        Of(GlassesType.GlassesRoundSilver), Of(GlassesType.GlassesSkiPink), Of(GlassesType.GlassesSkiWhite), Of(GlassesType.GlassesPirate),
        Of(GlassesType.GlassesHeart), Of(BeardType.MouthMaskMedical1), Of(BeardType.MouthMaskMedical2), Of(BeardType.MouthMaskMedical3),
        Of(BeardType.MouthMaskZeroBlue), Of(BeardType.MouthMaskZeroGold), Of(BeardType.MouthMaskZeroRed), Of(BeardType.LipsWoman),
        Of(GlassesType.GlassesClassicBlue), Of(HatType.HatWizard), Of(HatType.HatVizorBlack), Of(HatType.HatVizorYellow), Of(HatType.HatBowBlack),
        Of(HatType.HatBowViolet), Of(HatType.HatBikeBlack), Of(HatType.HatBikeBlue), Of(HatType.HatBikeGreen), Of(BeardType.NoseClown),
        Of(BeardType.LipsDummyBlue), Of(BeardType.LipsDummyPink), Of(BeardType.LipsDummyGreen), Of(GlassesType.GlassesCyberGray),
        Of(GlassesType.GlassesCyberYellow), Of(GlassesType.GlassesPilot), Of(HatType.HairIroquois2), Of(HatType.HeadPumpkin), Of(HatType.HatSquid),
        Of(HatType.HatWinterChristmas), Of(BeardType.BeardSanta), Of(HatType.HatSanta),
    ];

    /// <summary>Returns the current item for an old hat ID, or null if the ID is invalid.</summary>
    public static SkinObject? Find(OldHatType old) => (int)old >= 0 && (int)old < items.Length ? items[(int)old] : null;

    private static SkinObject Of(HatType hat) => new(CustomizeItemType.Hat, (int)hat);

    private static SkinObject Of(GlassesType glasses) => new(CustomizeItemType.Glasses, (int)glasses);

    private static SkinObject Of(BeardType beard) => new(CustomizeItemType.Beard, (int)beard);
}
