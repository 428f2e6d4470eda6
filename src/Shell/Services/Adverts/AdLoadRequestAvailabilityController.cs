using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>Limits how often the player can request a new advert by clicking repeatedly.</summary>
internal sealed class AdLoadRequestAvailabilityController
{
    /// <summary>Minimum time between the starts of two requests, in seconds of real time.</summary>
    private const double AdLoadRequestTimeInterval = 7;

    private double lastLoadStartTime = double.MinValue;

    public bool IsLoading { get; set; }

    public bool CanRequestLoad => !IsLoading && Time.UnscaledNow >= lastLoadStartTime + AdLoadRequestTimeInterval;

    public void OnLoadStarted()
    {
        IsLoading = true;
        lastLoadStartTime = Time.UnscaledNow;
    }
}
