using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Looks up and grants the arenas, worlds and arrows that players unlock by levelling up.</summary>
public static class LevelUnlocks
{
    /// <summary>Returns the player level that unlocks an arena, or 0 if the arena is unlocked from the start.</summary>
    public static int GetArenaLevel(int arena) => GetLevel(LevelProgressRewarType.Arena, arena.ToString(CultureInfo.InvariantCulture));

    /// <summary>Returns the player level that unlocks a world, or 0 if no level does.</summary>
    public static int GetMapLevel(World world) => GetLevel(LevelProgressRewarType.Map, world.ToString());

    /// <summary>Returns the player level that unlocks an arrow, or 0 if the arrow is unlocked from the start.</summary>
    public static int GetArrowLevel(ArrowheadType arrow) => GetLevel(LevelProgressRewarType.Arrow, arrow.ToString());

    /// <summary>Returns the text that tells the player how to unlock the given arrow.</summary>
    public static string DescribeUnlock(ArrowheadType arrow) => GetArrowLevel(arrow) switch
    {
        0 => Localization.Get("lbl_Locked"),
        var level when level > ProfileManager.Profile.PlayerLevel => string.Format(Localization.Get("lbl_levelToUnlock"), NumberFormatHelper.Format(level)),
        _ => Localization.Get("lbl_tooltip_IsAvailableLevelReward"),
    };

    /// <summary>
    /// Unlocks the starting content, and the arenas, worlds and arrows of all levels whose rewards the player has claimed. This includes
    /// content that a game update has added to those levels. Never removes anything.
    /// </summary>
    public static void GrantUnlocks()
    {
        var profile = ProfileManager.Profile;
        int claimedLevel = profile.PlayerLevelReward;

        foreach (var world in Enum.GetValues<World>())
        {
            int level = GetMapLevel(world);
            if (level > 0 && level <= claimedLevel) ProfileManager.OpenMap(world);
        }

        for (int arena = 1; arena <= GlobalValues.ArenaCount; arena++)
        {
            if (GetArenaLevel(arena) <= claimedLevel && !profile.OpenedArenas.Contains(arena))
                ProfileManager.OpenArena(arena);
        }

        foreach (var arrow in ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static a => a.ArrowType))
        {
            if (GetArrowLevel(arrow) <= claimedLevel && ProfileManager.GetArrowLevel(arrow) == 0)
                ProfileManager.SetArrowLevel(arrow, 1);
        }

        ProfileManager.GrantStartProfileContent();
    }

    private static int GetLevel(LevelProgressRewarType type, string name) => SettingsProvider.GetLevelProgressSettings().FindLevel(type, name);
}
