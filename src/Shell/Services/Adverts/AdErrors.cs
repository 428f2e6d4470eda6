namespace Kelthorn.Services;

/// <summary>Simulates advert errors and slow loading, for testing.</summary>
public static class AdErrors
{
    public const string NoAdUnitIdMessage = "AD Unit ID is not available";
    public const string NoAdNetworkMessage = "AD Network is not available";

    private const string SimulatedErrorMessage = "Simulated Error";

    public static AdFailure Simulated { get; } = new(SimulatedErrorMessage, SimulatedErrorMessage);

    public static bool SimulateRewardedLoadError { get; set; }

    public static bool SimulateRewardedShowError { get; set; }

    public static bool SimulateInterstitialLoadError { get; set; }

    public static bool SimulateInterstitialShowError { get; set; }

    /// <summary>Additional loading time simulated for rewarded adverts, in seconds.</summary>
    public static float RewardedLoadDelay { get; set; }

    /// <summary>Additional loading time simulated for interstitial adverts, in seconds.</summary>
    public static float InterstitialLoadDelay { get; set; }

    public static bool FailsToLoad(AdType type) => type == AdType.Reward ? SimulateRewardedLoadError : SimulateInterstitialLoadError;

    public static bool FailsToShow(AdType type) => type == AdType.Reward ? SimulateRewardedShowError : SimulateInterstitialShowError;

    public static float LoadDelay(AdType type) => type == AdType.Reward ? RewardedLoadDelay : InterstitialLoadDelay;
}
