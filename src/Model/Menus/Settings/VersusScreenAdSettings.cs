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

    /// <summary>Maximum number of adverts that a player can watch for extra coins per <see cref="RewardAdRechargePeriod"/>.</summary>
    [Range(0, 1000)] public required int MaxRewardAdViewsPerPeriod { get; init; }

    /// <summary>Time after which a player can watch the full number of adverts for extra coins again, in hours.</summary>
    [Range(1, 10000)] public required int RewardAdRechargePeriod { get; init; }

    /// <summary>Minimum time between two interstitial adverts, in seconds. These appear without being requested by the player.</summary>
    [Range(0, 100000)] public required int InterstitialCooldown { get; init; }

    /// <summary>Time after which the full number of interstitial adverts can be shown again, in hours.</summary>
    [Range(1, 10000)] public required int InterstitialRechargePeriod { get; init; }
}
