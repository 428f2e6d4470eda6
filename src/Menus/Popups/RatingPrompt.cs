using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Asks players to rate the game after they have won a battle. Players are asked at most three times, and never again after they have
/// opened the rating page.
/// </summary>
public sealed class RatingPrompt : StrictSingleton<RatingPrompt>
{
    private const float Delay = 0.1f;

    /// <summary>Gems granted for the first, second and third rating request, even if the player doesn't rate the game.</summary>
    private static readonly int[] gemRewards = [10, 15, 20];

    private bool hasWon;

    /// <summary>URL of the web page for rating the game, or an empty string if there is none.</summary>
    public static string PageAddress => SettingsProvider.GetSupportSettings().RatingPage;

    private static ProfileData Profile => ProfileManager.Profile;

    /// <summary>Whether to stop asking the player for a rating.</summary>
    private static bool IsFinished => PageAddress == "" || Profile.RatingPopupApply || Profile.RatingPopupShown >= gemRewards.Length;

    /// <summary>
    /// Asks the player to rate the game. The gems are granted immediately, so that they are saved together with the updated request count.
    /// </summary>
    public void Ask()
    {
        int gems = gemRewards[Math.Min(Profile.RatingPopupShown++, gemRewards.Length - 1)];
        ProfileManager.AddResource(ResourceType.Gems, gems, ResourceGainSource.RatingPopup);
        SaveProvider.Save(withCloud: true);
        OverlayPopupController.I.ShowPopupDelayed(OverlayPopupType.Rating, Delay, null, gems);
    }

    protected override void OnInit()
    {
        Object.MakePersistent();
        Listen(() => RoundController.WinnerDeclared += OnWinnerDeclared, () => RoundController.WinnerDeclared -= OnWinnerDeclared);
    }

    protected override void OnFrame()
    {
        if (!hasWon || !QuietMoment.IsNow) return;
        hasWon = false;
        Ask();
    }

    private void OnWinnerDeclared(Archer winner)
    {
        if (!winner.IsPlayer || !ProfileManager.IsTutorialCompleted) return;
        hasWon |= BattleHandover.PendingGameMode != GameMode.Training && !IsFinished;
    }
}
