namespace Kelthorn.Profile;

/// <summary>
/// Values that can change without a new version of the game. The names are the keys of the file that changes them. Nothing asks for those of the offer without
/// adverts, of the buttons' looks and of the pass: the game has no such offer, and one look and one pass.
/// </summary>
public enum RemoteConfigKey
{
    None = 0,
    PayabilityCheckOfferVersion = 1,
    VersusScreenExtraRewardButtonVersion = 2,
    NoAdsOfferVariant = 3,
    NoAdsOfferPrice = 4,
    InterstitialMaxViews = 5,
    MainMenuQuestButtonPosition = 6,
    MainMenuAdsRewardButtonPosition = 7,
    MainMenuRoyalChesButtonPosition = 8,
    MainMenuDailyButtonPosition = 9,
    MainMenuShopButtonPosition = 10,
    MainMenuChestsButtonPosition = 11,
    MainMenuOffersButtonPosition = 12,
    VisualMenuButtonVariant = 13,
    AdsRewardMenuButtonAppearance = 14,
    PayabilityCheckBattlePassVersion = 15,

    /// <summary>JSON, see <see cref="AnalyticsRemoteConfig"/>.</summary>
    AnalyticsConfig = 16,
    IsBotOnlyMultiplayer = 17,
}
