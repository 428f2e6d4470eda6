namespace Kelthorn.Menus;

/// <summary>How many adverts the page after a battle may still show in the present period.</summary>
public sealed class VersusScreenExtraRewardsProfile
{
    /// <summary>For more coins.</summary>
    public int availableViews { get; set; }

    public DateTime lastPeriodResetTime { get; set; }

    public int InterstitialAvailableViews { get; set; }

    public DateTime InterstitialLastPeriodResetTime { get; set; }

    public DateTime InterstitialLastShowTime { get; set; }
}
