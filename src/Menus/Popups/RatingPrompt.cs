using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Asks a player who has won to tell others about the game, if there is a page for that: a few times at most, each with a present, and never again once he has
/// gone there.
/// </summary>
public sealed class RatingPrompt : StrictSingleton<RatingPrompt>
{
    private const float Delay = 0.1f;

    /// <summary>Gems, for each time that he is asked.</summary>
    private static readonly int[] presents = [10, 15, 20];

    private bool hasWon;

    public static string Page => SettingsProvider.GetSupportSettings().RatingPage;

    private static ProfileData Profile => ProfileManager.Profile;

    private static bool IsOver => Page == "" || Profile.RatingPopupApply || Profile.RatingPopupShown >= presents.Length;

    /// <summary>The present is his as soon as he is asked, and both are saved in one step.</summary>
    public void Ask()
    {
        int present = presents[Math.Min(Profile.RatingPopupShown++, presents.Length - 1)];
        ProfileManager.AddResource(ResourceType.Gems, present, ResourceGainSource.RatingPopup);
        SaveProvider.Save(withCloud: true);
        OverlayPopupController.I.ShowPopupDelayed(OverlayPopupType.Rating, Delay, null, present);
    }

    protected override void OnInit()
    {
        Object.Keep();
        Listen(() => RoundController.WinnerDeclared += OnWinnerDeclared, () => RoundController.WinnerDeclared -= OnWinnerDeclared);
    }

    protected override void OnFrame()
    {
        if (!hasWon || !QuietMoment.IsNow) return;
        hasWon = false;
        Ask();
    }

    private void OnWinnerDeclared(Archer winner) => hasWon |= winner.IsPlayer && ProfileManager.IsTutorialCompleted && BattleHandover.PendingGameMode != GameMode.Training && !IsOver;
}
