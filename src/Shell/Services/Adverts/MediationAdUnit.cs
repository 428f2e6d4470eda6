using System.Collections;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>
/// Loads and shows one type of advert from an <see cref="IMediationService"/>. Doesn't load the next advert while one is showing.
/// </summary>
internal class MediationAdUnit(Component host, IMediationService service, AdType type)
{
    /// <summary>Delay before a simulated loading error, in seconds.</summary>
    private const float LoadErrorSeconds = 0.2f;

    /// <summary>Delay before a simulated error when showing an advert, in seconds.</summary>
    private const float ShowErrorSeconds = 0.1f;

    private bool isLoading;

    /// <summary>Whether a simulated error has made the loaded advert unusable.</summary>
    private bool isInvalidated;

    public bool IsShowing { get; private set; }

    /// <summary>Placement of the current or most recently shown advert.</summary>
    public AdPlacement Placement { get; private set; } = AdPlacement.None;

    /// <summary>Whether an advert is ready to be shown.</summary>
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
        IsShowing = true;
        Placement = placement;
        host.StartRoutine(ShowRoutine());
        return true;
    }

    /// <summary>Tells the listener that the advert has closed.</summary>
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
        // Wait a frame, so that the caller knows that the request was accepted before the listener receives the result.
        yield return null;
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
