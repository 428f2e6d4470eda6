namespace Kelthorn.Services;

/// <summary>Hears how it goes with adverts. Each one that began to be shown either fails or closes, once.</summary>
public interface IAdMediationListener
{
    void OnIntegrationInitialized();

    void OnLoadStarted(AdType type);

    void OnLoaded(AdType type);

    void OnLoadFailed(AdType type, AdFailure failure);

    /// <summary>It can be seen.</summary>
    void OnShown(AdType type, AdPlacement placement);

    void OnShowFailed(AdType type, AdPlacement placement, AdFailure failure);

    /// <summary>It was watched to its end.</summary>
    void OnClosedRewarded(AdType type, AdPlacement placement, string adNetwork);

    /// <summary>It was left early, or pays nothing anyway.</summary>
    void OnClosed(AdType type, AdPlacement placement, string adNetwork);

    /// <param name="revenue">In dollars.</param>
    void OnRevenue(AdPlacement placement, string adNetwork, string adUnit, double revenue);
}
