using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>What the player's levels open: arenas, worlds and arrows.</summary>
public static class LevelUnlocks
{
    private const string LevelMap = "LevelMapScreen";

    /// <summary>Up to here the player has what his levels brought. Without a level map, on which he fetches it, he has it at once.</summary>
    private static int ReachedLevel => UiController.GetPage(LevelMap) is null ? ProfileManager.Profile.PlayerLevel : ProfileManager.Profile.PlayerLevelReward;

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

    /// <summary>Opens what the player has a right to, and closes the rest: the levels may bring other things than they did when he reached them.</summary>
    public static void Refresh()
    {
        var profile = ProfileManager.Profile;
        int reached = ReachedLevel;
        foreach (var world in Enum.GetValues<World>())
        {
            int level = GetMapLevel(world);
            if (level > reached) profile.OpenedMaps.Remove(world);
            else if (level > 0) ProfileManager.OpenMap(world);
        }
        for (int arena = 1; arena <= GlobalValues.ArenaCount; arena++)
        {
            if (GetArenaLevel(arena) > reached)
            {
                profile.OpenedArenas.Remove(arena);
                profile.NewArenas.Remove(arena);
            }
            else if (!profile.OpenedArenas.Contains(arena)) ProfileManager.OpenArena(arena);
        }
        foreach (var arrow in ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static a => a.ArrowType))
        {
            int level = ProfileManager.GetArrowLevel(arrow);
            if (GetArrowLevel(arrow) > reached) level = 0;
            else if (level == 0) level = 1;
            if (level != ProfileManager.GetArrowLevel(arrow)) ProfileManager.SetArrowLevel(arrow, level);
        }
        ProfileManager.GrantStartProfileContent();
    }

    private static int GetLevel(LevelProgressRewarType type, string name)
    {
        var levels = SettingsProvider.GetLevelProgressSettings().Levels;
        for (int i = levels.Count; i > 0; i--)
            if (levels[i - 1].RewardType == type && levels[i - 1].RewardName == name) return i;
        return 0;
    }
}
