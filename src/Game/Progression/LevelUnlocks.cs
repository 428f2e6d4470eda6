using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Level;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>What the player's levels open: arenas, worlds and arrows.</summary>
public static class LevelUnlocks
{
    private const string LevelMap = "LevelMapScreen";

    /// <summary>Up to here the player has what his levels brought. Without a level map, on which he fetches it, he has it at once.</summary>
    private static int ReachedLevel => UiController.GetPage(LevelMap) is null ? ProfileManager.Profile.PlayerLevel : ProfileManager.Profile.PlayerLevelReward;

    /// <summary>The player's level that opens an arena; 0 for one that is open from the beginning.</summary>
    public static int GetArenaLevel(int arena)
    {
        string name = arena.ToString(CultureInfo.InvariantCulture);
        var levels = SettingsProvider.GetLevelProgressSettings().Levels;
        for (int i = 0; i < levels.Count; i++)
            if (levels[i].RewardType == LevelProgressRewarType.Arena && levels[i].RewardName == name) return i + 1;
        return 0;
    }

    /// <summary>Opens what the player has a right to.</summary>
    public static void Refresh()
    {
        var profile = ProfileManager.Profile;
        foreach (var reward in SettingsProvider.GetLevelProgressSettings().Levels.Take(ReachedLevel))
        {
            switch (reward.RewardType)
            {
                case LevelProgressRewarType.Arena when int.Parse(reward.RewardName, CultureInfo.InvariantCulture) is var arena && !profile.OpenedArenas.Contains(arena):
                    ProfileManager.OpenArena(arena);
                    break;
                case LevelProgressRewarType.Map:
                    ProfileManager.OpenMap(Enum.Parse<World>(reward.RewardName));
                    break;
                case LevelProgressRewarType.Arrow when Enum.Parse<ArrowheadType>(reward.RewardName) is var arrow && ProfileManager.GetArrowLevel(arrow) == 0:
                    ProfileManager.SetArrowLevel(arrow, 1);
                    break;
            }
        }
        ProfileManager.GrantStartProfileContent();
    }
}
