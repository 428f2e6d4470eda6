using System.Collections;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>One type of advert of an <see cref="IMediationService"/>: it is loaded or shown, never both.</summary>
internal class MediationAdUnit(Component host, IMediationService service, AdType type)
{
    private const float LoadErrorSeconds = 0.2f, ShowErrorSeconds = 0.1f;

    private bool isLoading, isInvalidated;

    public bool IsShowing { get; private set; }

    /// <summary>What the one that was shown last pays for.</summary>
    public AdPlacement Placement { get; private set; } = AdPlacement.None;

    /// <summary>One that couldn't be shown counts as none.</summary>
    public bool IsLoaded => !isInvalidated && service.IsReady(type);

    protected Component Host => host;

    protected IMediationService Service => service;

    protected IAdMediationListener Listener { get; private set; } = null!;

    public virtual void Subscribe(IAdMediationListener listener)
    {
        Listener = listener;
        service.Ready += OnReady;
        service.LoadFailed += OnLoadFailed;
        service.Opened += OnOpened;
        service.ShowFailed += OnShowFailed;
        service.Closed += OnClosed;
    }

    public bool Load()
    {
        if (isLoading || IsShowing || IsLoaded) return false;
        isLoading = true;
        Listener.OnLoadStarted(type);
        host.StartRoutine(LoadRoutine());
        return true;
    }

    public virtual bool Show(AdPlacement placement)
    {
        if (isLoading || IsShowing || !IsLoaded) return false;
        (IsShowing, Placement) = (true, placement);
        host.StartRoutine(ShowRoutine());
        return true;
    }

    /// <summary>Tells how it ended.</summary>
    protected virtual void ReportClosed(string adNetwork) => Listener.OnClosed(type, Placement, adNetwork);

    private IEnumerator LoadRoutine()
    {
        if (AdErrors.LoadDelay(type) is > 0 and var delay) yield return Wait.Seconds(delay);
        if (!AdErrors.FailsToLoad(type))
        {
            service.Load(type);
            yield break;
        }
        yield return Wait.Seconds(LoadErrorSeconds);
        OnLoadFailed(type, AdErrors.Simulated);
    }

    private IEnumerator ShowRoutine()
    {
        yield return null;                                  // whoever asked has his answer before he hears how it went
        if (!AdErrors.FailsToShow(type))
        {
            service.Show(type, AdPlacementNames.GetName(Placement));
            yield break;
        }
        yield return Wait.Seconds(ShowErrorSeconds);
        isInvalidated = true;
        OnShowFailed(type, AdErrors.Simulated);
    }

    private void OnReady(AdType ready)
    {
        if (ready != type) return;
        isLoading = isInvalidated = false;
        Listener.OnLoaded(type);
    }

    private void OnLoadFailed(AdType failed, AdFailure failure)
    {
        if (failed != type || !isLoading) return;
        isLoading = isInvalidated = false;
        Listener.OnLoadFailed(type, failure);
    }

    private void OnOpened(AdType opened)
    {
        if (opened == type && IsShowing) Listener.OnShown(type, Placement);
    }

    private void OnShowFailed(AdType failed, AdFailure failure)
    {
        if (failed != type || !IsShowing) return;
        IsShowing = false;
        Listener.OnShowFailed(type, Placement, failure);
    }

    private void OnClosed(AdType closed, string adNetwork)
    {
        if (closed != type || !IsShowing) return;
        IsShowing = false;
        ReportClosed(adNetwork);
    }
}
