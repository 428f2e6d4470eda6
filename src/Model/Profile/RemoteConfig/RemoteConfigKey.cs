namespace Kelthorn.Profile;

/// <summary>
/// Settings that can be changed remotely, without releasing a new version of the game. The names are also the keys in the remote config
/// file.
/// </summary>
public enum RemoteConfigKey
{
    None = 0,
    PayabilityCheckOfferVersion = 1,
    VersusScreenExtraRewardButtonVersion = 2,

    /// <summary>Not used, because the game has no offer that removes adverts.</summary>
    NoAdsOfferVariant = 3,

    /// <summary>Not used, because the game has no offer that removes adverts.</summary>
    NoAdsOfferPrice = 4,

    InterstitialMaxViews = 5,
    MainMenuQuestButtonPosition = 6,
    MainMenuAdsRewardButtonPosition = 7,
    MainMenuRoyalChesButtonPosition = 8,
    MainMenuDailyButtonPosition = 9,
    MainMenuShopButtonPosition = 10,
    MainMenuChestsButtonPosition = 11,
    MainMenuOffersButtonPosition = 12,

    /// <summary>Not used, because the buttons have only one style.</summary>
    VisualMenuButtonVariant = 13,

    /// <summary>Not used, because the button has only one style.</summary>
    AdsRewardMenuButtonAppearance = 14,

    /// <summary>Not used, because there is only one kind of battle pass.</summary>
    PayabilityCheckBattlePassVersion = 15,

    /// <summary>Analytics events that must not be sent. The value is the JSON form of an <see cref="AnalyticsRemoteConfig"/>.</summary>
    AnalyticsConfig = 16,
    IsBotOnlyMultiplayer = 17,
}
