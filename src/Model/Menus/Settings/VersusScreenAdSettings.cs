using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Tutorial;

namespace Kelthorn.Menus;

/// <summary>Limits for adverts round a battle.</summary>
public sealed record VersusScreenAdSettings : SettingsRecord
{
    /// <summary>From when on the button for more coins is there, if remote config says 1.</summary>
    public required TutorialStepId ShowButtonAfterTutorStepVersion1 { get; init; }

    public required TutorialStepId ShowButtonAfterTutorStepVersion2 { get; init; }
    [Range(0, 1000)] public required int MaxRewardAdViewsPerPeriod { get; init; }

    /// <summary>Hours.</summary>
    [Range(1, 10000)] public required int RewardAdRechargePeriod { get; init; }

    /// <summary>Seconds between two adverts that nobody asked for.</summary>
    [Range(0, 100000)] public required int InterstitialCooldown { get; init; }

    /// <summary>Hours.</summary>
    [Range(1, 10000)] public required int InterstitialRechargePeriod { get; init; }
}
