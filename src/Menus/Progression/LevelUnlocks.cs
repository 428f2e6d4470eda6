using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>What the player's levels open: arenas, worlds and arrows.</summary>
public static class LevelUnlocks
{
    /// <summary>The player's level that opens an arena; 0 for one that is open from the beginning.</summary>
    public static int GetArenaLevel(int arena) => GetLevel(LevelProgressRewarType.Arena, arena.ToString(CultureInfo.InvariantCulture));

    /// <inheritdoc cref="GetArenaLevel"/>
    public static int GetMapLevel(World world) => GetLevel(LevelProgressRewarType.Map, world.ToString());

    /// <inheritdoc cref="GetArenaLevel"/>
    public static int GetArrowLevel(ArrowheadType arrow) => GetLevel(LevelProgressRewarType.Arrow, arrow.ToString());

    /// <summary>How the player gets an arrow that he doesn't have.</summary>
    public static string DescribeWayTo(ArrowheadType arrow) => GetArrowLevel(arrow) switch
    {
        0 => Localization.Get("lbl_Locked"),
        var level when level > ProfileManager.Profile.PlayerLevel => string.Format(Localization.Get("lbl_levelToUnlock"), NumberFormatHelper.Format(level)),
        _ => Localization.Get("lbl_tooltip_IsAvailableLevelReward"),
    };

    /// <summary>
    /// Opens what belongs to the levels whose rewards the player has fetched: they may bring other things than they did then. What he has, he keeps, whatever they bring
    /// today.
    /// </summary>
    public static void Refresh()
    {
        var profile = ProfileManager.Profile;
        int fetched = profile.PlayerLevelReward;
        foreach (var world in Enum.GetValues<World>())
            if (GetMapLevel(world) is var level && level > 0 && level <= fetched) ProfileManager.OpenMap(world);
        for (int arena = 1; arena <= GlobalValues.ArenaCount; arena++)
            if (GetArenaLevel(arena) <= fetched && !profile.OpenedArenas.Contains(arena)) ProfileManager.OpenArena(arena);
        foreach (var arrow in ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static a => a.ArrowType))
            if (GetArrowLevel(arrow) <= fetched && ProfileManager.GetArrowLevel(arrow) == 0) ProfileManager.SetArrowLevel(arrow, 1);
        ProfileManager.GrantStartProfileContent();
    }

    private static int GetLevel(LevelProgressRewarType type, string name) => SettingsProvider.GetLevelProgressSettings().FindLevel(type, name);
}
