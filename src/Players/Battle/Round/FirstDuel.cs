using Kelthorn.Profile;

namespace Kelthorn.Battle;

/// <summary>
/// The duels of a new player until he has won one, on which all that comes next hangs. He stands as he has learned it, on an open level without wind, and his rival
/// doesn't last long.
/// </summary>
public static class FirstDuel
{
    /// <summary>Two good hits.</summary>
    private const float RivalHealth = 26;

    public static bool IsAhead => ProfileManager.Profile is { NumOfWonBattle: 0, IsTutorCompleted: false } && LevelPick.Chosen is null;

    public static WindParams Wind => GlobalValues.DefaultWind with { IsEnabled = false };

    public static ArcherSetup Weaken(ArcherSetup rival) => rival with { Health = RivalHealth, Shield = 0, ShieldSize = ShieldSize.None };
}
