using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Tutorial;

namespace Kelthorn.Menus;

/// <summary>When and how often adverts can appear after a battle.</summary>
public sealed record VersusScreenAdSettings : SettingsRecord
{
    /// <summary>
    /// First tutorial step at which an advert for extra coins is offered, if the remote config selects version 1 of the button.
    /// </summary>
    public required TutorialStepId ShowButtonAfterTutorStepVersion1 { get; init; }

    /// <summary>
    /// First tutorial step at which an advert for extra coins is offered, if the remote config selects version 2 of the button.
    /// </summary>
    public required TutorialStepId ShowButtonAfterTutorStepVersion2 { get; init; }

    /// <summary>Maximum number of adverts that a player can watch for extra coins in one period.</summary>
    [Range(0, 1000)] public required int MaxRewardAdViewsPerPeriod { get; init; }

    /// <summary>Length of the period in which the number of adverts for extra coins is limited, in hours.</summary>
    [Range(1, 10000)] public required int RewardAdRechargePeriod { get; init; }

    /// <summary>Minimum time between two interstitial adverts, in seconds. These appear without being requested by the player.</summary>
    [Range(0, 100000)] public required int InterstitialCooldown { get; init; }

    /// <summary>Length of the period in which the number of interstitial adverts is limited, in hours.</summary>
    [Range(1, 10000)] public required int InterstitialRechargePeriod { get; init; }
}
