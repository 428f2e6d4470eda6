namespace Kelthorn.Tools.Economy.Files;

/// <summary>What may hang and fly between the archers: for each world, each distance, and players of each strength.</summary>
internal static class LayoutFiles
{
    /// <summary>The distances, and how many things there may be at most.</summary>
    private static readonly (int Distance, int MostThings)[] rooms = [(20, 1), (21, 1), (22, 2), (23, 2), (24, int.MaxValue), (25, int.MaxValue)];

    /// <summary>What each world has besides an open way and a crate, the simplest first, each with the number of things in it.</summary>
    private static readonly Dictionary<World, (string Name, int Things)[]> rows = new()
    {
        [World.Swamp] = [("SwampFly", 1), ("SwampFat", 1), ("SwampSwarm", 1), ("TwoCrates", 2), ("SwampFeast", 3)],
        [World.Castle] = [("CastleCrates", 2), ("CastleLift", 1), ("CastleWindow", 1)],
        [World.Ice] = [("IceWall", 1), ("IceDrone", 1), ("IceBoth", 2)],
        [World.Jungle] = [("JungleBay", 1), ("JungleVine", 1), ("JungleBoth", 2)],
        [World.Vulcan] = [("VulcanFireball", 1), ("VulcanPair", 2), ("VulcanRocks", 3)],
        [World.Training] = [("Workbench", 2)],
    };

    /// <summary>A player's first battles: each new thing alone.</summary>
    private static readonly string[] firstBattles = ["Open", "Open", "Crate", "SwampFly", "SwampFat", "SwampSwarm", "SwampFlyBonus"];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Round/ObstaclesHierarchy", new
        {
            _DefaultWorlds = Worlds(withCrate: true, static row => row, bonusEvery: 2),
            _EditedWorlds = new[]
            {
                Worlds(withCrate: true, static row => row.Take(1), bonusEvery: 0),
                Worlds(withCrate: false, static row => row.Take(2), bonusEvery: 3),
                Worlds(withCrate: true, static row => row.SkipLast(1), bonusEvery: 2),
            }.Select(static worlds => new { _Worlds = worlds }),
            _TutorialWorldData = firstBattles.Select(static layout => new { World = World.Swamp, Obstadcles = Template(layout) }),
        }),
    ];

    /// <param name="withCrate">There are levels with nothing but a crate.</param>
    /// <param name="choose">Which layouts of a row these players meet.</param>
    /// <param name="bonusEvery">Each layout of so many has bonus boxes; 0 for none.</param>
    private static IEnumerable<object> Worlds(bool withCrate, Func<(string Name, int Things)[], IEnumerable<(string Name, int Things)>> choose, int bonusEvery) =>
        Enum.GetValues<World>().Select(world =>
        {
            (string Name, int Things)[] all = [("Open", 0), .. withCrate ? [("Crate", 1)] : Array.Empty<(string, int)>(), .. choose(rows[world])];
            return new
            {
                Name = $"{world}",
                Distances = rooms.Select(room => new
                {
                    Obstacles = all.Select((layout, i) => (layout.Things, Name: bonusEvery > 0 && i % bonusEvery == bonusEvery - 1 ? $"{layout.Name}Bonus" : layout.Name))
                        .Where(layout => layout.Things <= room.MostThings).Select(static layout => Template(layout.Name)),
                }),
            };
        });

    private static string Template(string layout) => $"Prefabs/Obstacles/{layout}";
}
