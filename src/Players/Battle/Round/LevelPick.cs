using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Chooses the level of a battle: the world, the obstacles and the distance between the archers.</summary>
public static class LevelPick
{
    /// <summary>Strength range index that is out of range on purpose, which selects the default obstacle layouts.</summary>
    private const int NoStrengthRange = 1000;

    /// <summary>Level that <see cref="GetFixedLevel"/> returns for every battle, or null. Only set while a level is being tested.</summary>
    public static TutorWorldData? TestLevel { get; set; }

    private static LevelSettings Settings => SettingsProvider.GetLevelSettings();

    /// <summary>
    /// Returns the predefined level for one of a player's first battles, or null after those. If <see cref="TestLevel"/> is set, always
    /// returns that level.
    /// </summary>
    /// <param name="battlesPlayed">Number of battles that the player has finished so far.</param>
    public static TutorWorldData? GetFixedLevel(int battlesPlayed)
    {
        if (TestLevel is not null) return TestLevel;
        var levels = SettingsProvider.GetObstacleHierarchy().TutorialWorldData;
        return battlesPlayed < levels.Count ? levels[battlesPlayed] : null;
    }

    /// <summary>
    /// Chooses the level of a duel. Prefers the arena's own world, then any other that both players have unlocked. If possible, the
    /// distance differs from both players' previous battles.
    /// </summary>
    /// <param name="own">The player's data.</param>
    /// <param name="other">The opponent's data.</param>
    /// <param name="strengthRange">Index of the player's strength range, which limits the choice of obstacle layouts.</param>
    public static NetRoundData ForOpponents(PlayerStartSyncData own, PlayerStartSyncData other, int strengthRange)
    {
        World[] common = [.. own.Maps.Intersect(other.Maps).Select(map => (World)map)];
        IReadOnlyList<World> choice = common.Length > 0 ? common : ProfileManager.Profile.OpenedMaps;
        var world = GetWorld(own.ArenaLevel) is { } arenaWorld && common.Contains(arenaWorld) ? arenaWorld : PickWorld(choice);

        List<int> distances = [.. Settings.Distances];
        distances.Remove(own.LastMapDistance);
        distances.Remove(other.LastMapDistance);
        return Build(world, distances.Count > 0 ? distances : Settings.Distances, strengthRange);
    }

    /// <summary>
    /// Chooses the level of a battle between two players on one computer. Uses an unlocked world, if possible a different one from the
    /// previous battle.
    /// </summary>
    public static NetRoundData ForFriends() =>
        Build(PickWorld([.. ProfileManager.Profile.OpenedMaps.Where(world => world != BattleHandover.LastLevelWorld)]), Settings.Distances, NoStrengthRange);

    /// <summary>Returns a random distance between the archers, in world units.</summary>
    public static float PickDistance() => VaryDistance(PickOne(Settings.Distances));

    private static NetRoundData Build(World world, IReadOnlyList<int> distances, int strengthRange)
    {
        int baseDistance = PickOne(distances);
        float distance = VaryDistance(baseDistance);
        int obstacleIndex = SettingsProvider.GetObstacleHierarchy().GetRandomObstacleIndex(world, distance, strengthRange);
        return new(world, baseDistance, distance, obstacleIndex, strengthRange);
    }

    /// <summary>Makes a distance slightly shorter or longer, so players can't memorise the right aim.</summary>
    private static float VaryDistance(int distance)
    {
        int steps = Rnd.Random(1, (int)(Settings.MaxThreshold / Settings.ThresholdStep) + 1);
        float offset = Settings.ThresholdStep * steps;
        return Math.Clamp(Rnd.Chance(0.5f) ? distance - offset : distance + offset, Settings.GetMinDistance(), Settings.GetMaxDistance());
    }

    /// <summary>Returns the world of an arena, or null if there is no such arena. Arena numbers start at 1.</summary>
    private static World? GetWorld(int arena) => arena is > 0 and <= GlobalValues.ArenaCount ? SettingsProvider.GetArenaRewardSettings(arena).World : null;

    private static World PickWorld(IReadOnlyList<World> worlds) => worlds.Count > 0 ? PickOne(worlds) : BattleHandover.LastLevelWorld ?? World.Swamp;

    private static T PickOne<T>(IReadOnlyList<T> list) => list[Rnd.Random(0, list.Count)];
}
