using Kelthorn.Profile;

namespace Kelthorn.Battle;

/// <summary>
/// Easier rules for a new player's duels until their first win, because the tutorial only continues after a victory. The player stands on
/// the left, as in the tutorial. There are no obstacles and no wind, and the opponent has little health.
/// </summary>
public static class FirstDuel
{
    /// <summary>Opponent health, low enough to win with two good hits.</summary>
    private const float OpponentHealth = 26;

    /// <summary>Whether the player still has to win their first duel. Always false while a level is being tested.</summary>
    public static bool IsPending => ProfileManager.Profile is { NumOfWonBattle: 0, IsTutorCompleted: false } && LevelPick.TestLevel is null;

    public static WindParams Wind => GlobalValues.DefaultWind with { IsEnabled = false };

    /// <summary>Returns a copy of the opponent's setup with little health and no shield.</summary>
    public static ArcherSetup Weaken(ArcherSetup opponent) => opponent with { Health = OpponentHealth, Shield = 0, ShieldSize = ShieldSize.None };
}
