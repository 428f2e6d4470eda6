using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>Keeps an impatient player from asking for adverts at every click.</summary>
internal sealed class AdLoadRequestAvailabilityController
{
    /// <summary>Real seconds from one start to the next.</summary>
    private const double AdLoadRequestTimeInterval = 7;

    private double lastLoadStartTime = double.MinValue;

    public bool IsLoading { get; set; }

    public bool CanRequestLoad => !IsLoading && Time.UnscaledNow >= lastLoadStartTime + AdLoadRequestTimeInterval;

    public void OnLoadStarted() => (IsLoading, lastLoadStartTime) = (true, Time.UnscaledNow);
}
