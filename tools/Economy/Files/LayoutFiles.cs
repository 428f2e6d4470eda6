namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings that list the possible obstacle layouts for each world, distance and player strength range.</summary>
internal static class LayoutFiles
{
    /// <summary>Distances between the archers, in world units, each with its maximum number of obstacles.</summary>
    private static readonly (int Distance, int MaxObstacles)[] distances = [(20, 1), (21, 1), (22, 2), (23, 2), (24, int.MaxValue), (25, int.MaxValue)];

    /// <summary>An obstacle layout.</summary>
    /// <param name="Name">Name of the layout's template file, without its extension.</param>
    /// <param name="ObstacleCount">Number of obstacles.</param>
    /// <param name="MinStrength">Lowest player strength range that gets the layout, from 1 (weakest players) to 4 (strongest).</param>
    /// <param name="HasBonuses">Whether there is a second version of the layout that includes bonuses.</param>
    private sealed record Layout(string Name, int ObstacleCount, int MinStrength, bool HasBonuses = false);

    private static readonly Layout open = new("Open", 0, 1);
    private static readonly Layout crate = new("Crate", 1, 1, HasBonuses: true);

    /// <summary>Layouts of each world in addition to <see cref="open"/> and <see cref="crate"/>, starting with the simplest.</summary>
    private static readonly Dictionary<World, Layout[]> worldLayouts = new()
    {
        [World.Swamp] =
        [
            new("SwampFly", 1, 1),
            new("SwampFat", 1, 2, HasBonuses: true),
            new("SwampSwarm", 1, 3),
            new("TwoCrates", 2, 3, HasBonuses: true),
            new("SwampFeast", 3, 4),
        ],
        [World.Castle] = [new("CastleCrates", 2, 1), new("CastleLift", 1, 2, HasBonuses: true), new("CastleWindow", 1, 4)],
        [World.Ice] = [new("IceWall", 1, 1), new("IceDrone", 1, 2, HasBonuses: true), new("IceBoth", 2, 4)],
        [World.Jungle] = [new("JungleBay", 1, 1), new("JungleVine", 1, 2, HasBonuses: true), new("JungleBoth", 2, 4)],
        [World.Vulcan] = [new("VulcanFireball", 1, 1), new("VulcanPair", 2, 2, HasBonuses: true), new("VulcanRocks", 3, 4)],
        [World.Training] = [new("Workbench", 2, 1)],
    };

    /// <summary>
    /// Layouts of a player's first battles, which introduce one obstacle at a time. These battles all take place in the swamp, because they
    /// are over before the player can unlock another world.
    /// </summary>
    private static readonly string[] firstBattles = ["Open", "Open", "Crate", "SwampFly", "SwampFlyBonus"];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Round/ObstaclesHierarchy", new
        {
            _DefaultWorlds = Worlds(strength: 4),
            _EditedWorlds = new[]
            {
                Worlds(strength: 1, withBonuses: false),
                Worlds(strength: 2, withCrate: false),
                Worlds(strength: 3),
            }.Select(static worlds => new { _Worlds = worlds }),
            _TutorialWorldData = firstBattles.Select(static layout => new { World = World.Swamp, Obstadcles = Template(layout) }),
        }),
    ];

    /// <summary>Returns the obstacle layouts of all worlds for one player strength range.</summary>
    /// <param name="strength">Player strength range, from 1 (weakest) to 4 (strongest).</param>
    /// <param name="withCrate">Whether to include the layout with a single crate.</param>
    /// <param name="withBonuses">Whether to use the versions with bonuses, if they exist.</param>
    private static IEnumerable<object> Worlds(int strength, bool withCrate = true, bool withBonuses = true)
    {
        return Enum.GetValues<World>().Select(world =>
        {
            Layout[] all = [open, .. withCrate ? [crate] : Array.Empty<Layout>(), .. worldLayouts[world].Where(layout => layout.MinStrength <= strength)];
            return new
            {
                Name = $"{world}",
                Distances = distances.Select(distance => new
                {
                    Obstacles = all.Where(layout => layout.ObstacleCount <= distance.MaxObstacles).Select(PathOf),
                }),
            };
        });

        string PathOf(Layout layout) => Template(withBonuses && layout.HasBonuses ? $"{layout.Name}Bonus" : layout.Name);
    }

    private static string Template(string layout) => $"Prefabs/Obstacles/{layout}";
}
