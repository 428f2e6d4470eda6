namespace Kelthorn.Services;

/// <summary>Adverts that come unasked while pages change; so far there are none.</summary>
public sealed class MobileAdsInterstitial
{
    public static bool IsEnabled => MaxViews > 0;

    /// <summary>In one period.</summary>
    public static int MaxViews { get; set; }
}
