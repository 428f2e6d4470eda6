using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Draws the level of a battle.</summary>
public static class LevelPick
{
    /// <summary>Beyond all ranges, so that the layouts for everybody are taken.</summary>
    private const int AnyStrength = 1000;

    /// <summary>For whoever tries out a layout: battles with bots and friends take place there.</summary>
    public static TutorWorldData? Chosen { get; set; }

    private static LevelSettings Settings => SettingsProvider.GetLevelSettings();

    /// <summary>The first battles of a player take place in a fixed order; nothing after those.</summary>
    /// <param name="played">So many were before.</param>
    public static TutorWorldData? TutorialLevel(int played)
    {
        if (Chosen is not null) return Chosen;
        var levels = SettingsProvider.GetObstacleHierarchy().TutorialWorldData;
        return played < levels.Count ? levels[played] : null;
    }

    /// <summary>A world that both players have opened, the arena's own if it is among them, at a distance that neither of them had last time.</summary>
    public static NetRoundData ForOpponents(PlayerStartSyncData own, PlayerStartSyncData other, int strengthRange)
    {
        World[] common = [.. own.Maps.Intersect(other.Maps).Select(map => (World)map)];
        var world = WorldOf(own.ArenaLevel) is { } known && common.Contains(known) ? known : PickWorld(common.Length > 0 ? common : ProfileManager.Profile.OpenedMaps);
        List<int> distances = [.. Settings.Distances];
        distances.Remove(own.LastMapDistance);
        distances.Remove(other.LastMapDistance);
        return Build(world, distances.Count > 0 ? distances : Settings.Distances, strengthRange);
    }

    /// <summary>A world that the player has opened, another one than last time if there is one.</summary>
    public static NetRoundData ForFriends() =>
        Build(PickWorld([.. ProfileManager.Profile.OpenedMaps.Where(world => world != BattleHandover.LastLevelWorld)]), Settings.Distances, AnyStrength);

    public static float PickDistance() => Move(PickOne(Settings.Distances));

    private static NetRoundData Build(World world, IReadOnlyList<int> distances, int strengthRange)
    {
        int drawn = PickOne(distances);
        float distance = Move(drawn);
        return new(world, drawn, distance, SettingsProvider.GetObstacleHierarchy().GetRandomObstacleIndex(world, distance, strengthRange), strengthRange);
    }

    /// <summary>A little nearer or farther, so that nobody learns an aim by heart.</summary>
    private static float Move(int distance)
    {
        int steps = Rnd.Random(1, (int)(Settings.MaxThreshold / Settings.ThresholdStep) + 1);
        float way = Settings.ThresholdStep * steps;
        return Math.Clamp(Rnd.Chance(0.5f) ? distance - way : distance + way, Settings.GetMinDistance(), Settings.GetMaxDistance());
    }

    /// <summary>Null for what isn't one of the arenas.</summary>
    private static World? WorldOf(int arena) => arena is > 0 and <= GlobalValues.ArenaCount ? SettingsProvider.GetArenaRewardSettings(arena).World : null;

    private static World PickWorld(IReadOnlyList<World> worlds) => worlds.Count > 0 ? PickOne(worlds) : BattleHandover.LastLevelWorld ?? World.Swamp;

    private static T PickOne<T>(IReadOnlyList<T> list) => list[Rnd.Random(0, list.Count)];
}
