using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>The game's side of one type of advert.</summary>
public abstract class MobileAdsUnit(MobileAdsManager manager)
{
    /// <summary>It can be seen.</summary>
    public event Action<AdPlacement>? Shown;

    public event Action<AdPlacement>? ShowFailed;

    /// <summary>Tells whether it was watched to its end.</summary>
    public event Action<AdPlacement, bool>? Closed;

    /// <summary>One is ready.</summary>
    public abstract bool IsLoaded { get; }

    /// <summary>From when one was accepted until it has closed or failed.</summary>
    public bool IsShowing { get; private set; }

    /// <summary>The one that is shown has opened.</summary>
    protected bool HasOpened { get; private set; }

    protected MobileAdsManager Manager => manager;

    protected IAdsMediation? Integration => manager.Integration;

    /// <returns>Whether it will come; how it ends is told by exactly one event.</returns>
    public bool Show(AdPlacement placement)
    {
        if (!IsLoaded || !Begin(placement)) return false;
        (IsShowing, HasOpened) = (true, false);
        ProfileManager.Profile.AnalyticsProfile.lastAdManagerPlacement = placement;
        manager.NotifyShowStarted();
        return true;
    }

    internal virtual void OnLoadStarted() { }

    /// <summary>It has succeeded or failed.</summary>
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

    protected abstract bool Begin(AdPlacement placement);

    private void End()
    {
        IsShowing = false;
        manager.NotifyShowEnded();
    }
}
