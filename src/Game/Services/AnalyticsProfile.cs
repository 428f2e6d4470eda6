namespace Kelthorn.Services;

/// <summary>What analytics has to remember from one start to the next.</summary>
public sealed class AnalyticsProfile
{
    public int launchCount { get; set; }

    public DateTime firstInstallTime { get; set; }

    /// <summary>As the last start saw it.</summary>
    public DateTime lastInstallTime { get; set; }

    public int installCount { get; set; }

    public int adManagerErrorCountBeforeSuccessfulShow { get; set; }

    /// <summary>For which an advert was last asked.</summary>
    public AdPlacement lastAdManagerPlacement { get; set; } = AdPlacement.None;

    /// <summary>The first start of the present installation, in universal time.</summary>
    public DateTime AfterInstallLaunchTimeUtc { get; set; }
}
