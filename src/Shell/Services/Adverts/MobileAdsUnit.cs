using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Base class for showing one type of advert. Works with any ad network that implements <see cref="IAdsMediation"/>.</summary>
public abstract class MobileAdsUnit(MobileAdsManager manager)
{
    /// <summary>Raised when an advert has become visible.</summary>
    public event Action<AdPlacement>? Shown;

    public event Action<AdPlacement>? ShowFailed;

    /// <summary>Raised when an advert has closed. The arguments are its placement and whether the player has earned the reward.</summary>
    public event Action<AdPlacement, bool>? Closed;

    /// <summary>Whether an advert is ready to be shown.</summary>
    public abstract bool IsLoaded { get; }

    /// <summary>
    /// Whether an advert is being shown. True from the moment the request is accepted until the advert has closed or failed.
    /// </summary>
    public bool IsShowing { get; private set; }

    /// <summary>Whether the current advert has become visible.</summary>
    protected bool HasOpened { get; private set; }

    protected MobileAdsManager Manager => manager;

    protected IAdsMediation? Integration => manager.Integration;

    /// <summary>Tries to show an advert.</summary>
    /// <param name="placement">Place in the game that shows the advert.</param>
    /// <returns>Whether the request was accepted. If so, either <see cref="Closed"/> or <see cref="ShowFailed"/> is raised later.</returns>
    public bool Show(AdPlacement placement)
    {
        if (!IsLoaded || !Begin(placement)) return false;
        IsShowing = true;
        HasOpened = false;
        ProfileManager.Profile.AnalyticsProfile.lastAdManagerPlacement = placement;
        manager.NotifyShowStarted();
        return true;
    }

    internal virtual void OnLoadStarted() { }

    /// <summary>Called when an advert has loaded or failed to load.</summary>
    internal virtual void OnLoadEnded() { }

    internal void OnShown(AdPlacement placement)
    {
        HasOpened = true;
        Shown.Raise(placement);
    }

    internal virtual void OnShowFailed(AdPlacement placement)
    {
        End();
        ShowFailed.Raise(placement);
    }

    internal virtual void OnClosed(AdPlacement placement, string adNetwork, bool isRewarded)
    {
        End();
        Closed.Raise(placement, isRewarded);
    }

    /// <summary>Asks the ad network to show an advert. Returns whether the request was accepted.</summary>
    protected abstract bool Begin(AdPlacement placement);

    private void End()
    {
        IsShowing = false;
        manager.NotifyShowEnded();
    }
}
