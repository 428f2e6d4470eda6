namespace Kelthorn.Services;

/// <summary>
/// Receives the results of loading and showing adverts. Each accepted request to show an advert ends with a single call to <see
/// cref="OnShowFailed"/>, <see cref="OnClosedRewarded"/> or <see cref="OnClosed"/>.
/// </summary>
public interface IAdMediationListener
{
    void OnIntegrationInitialized();

    void OnLoadStarted(AdType type);

    void OnLoaded(AdType type);

    void OnLoadFailed(AdType type, AdFailure failure);

    /// <summary>Called when an advert has become visible.</summary>
    void OnShown(AdType type, AdPlacement placement);

    void OnShowFailed(AdType type, AdPlacement placement, AdFailure failure);

    /// <summary>Called when an advert has closed and the player has earned the reward.</summary>
    void OnClosedRewarded(AdType type, AdPlacement placement, string adNetwork);

    /// <summary>
    /// Called when an advert has closed without a reward. Either the player closed it too early, or adverts of this type don't give
    /// rewards.
    /// </summary>
    void OnClosed(AdType type, AdPlacement placement, string adNetwork);

    /// <summary>Called when an advert has generated revenue.</summary>
    /// <param name="placement">Place in the game that showed the advert.</param>
    /// <param name="adNetwork">Name of the network that provided the advert.</param>
    /// <param name="adUnit">ID of the ad unit.</param>
    /// <param name="revenue">Revenue in US dollars.</param>
    void OnRevenue(AdPlacement placement, string adNetwork, string adUnit, double revenue);
}
