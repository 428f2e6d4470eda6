namespace Kelthorn.Tools.Economy.Files;

/// <summary>What may hang and fly between the archers: for each world, each distance, and players of each strength.</summary>
internal static class LayoutFiles
{
    /// <summary>The distances, and how many things there may be at most.</summary>
    private static readonly (int Distance, int MostThings)[] rooms = [(20, 1), (21, 1), (22, 2), (23, 2), (24, int.MaxValue), (25, int.MaxValue)];

    /// <param name="Things">How many things are in it.</param>
    /// <param name="For">Who meets it: 1 is everybody, 4 only the strongest.</param>
    private sealed record Layout(string Name, int Things, int For, bool HasBonuses = false);

    private static readonly Layout open = new("Open", 0, 1), crate = new("Crate", 1, 1, HasBonuses: true);

    /// <summary>What each world has besides an open way and a crate, the simplest first.</summary>
    private static readonly Dictionary<World, Layout[]> rows = new()
    {
        [World.Swamp] =
            [new("SwampFly", 1, 1), new("SwampFat", 1, 2, HasBonuses: true), new("SwampSwarm", 1, 3), new("TwoCrates", 2, 3, HasBonuses: true), new("SwampFeast", 3, 4)],
        [World.Castle] = [new("CastleCrates", 2, 1), new("CastleLift", 1, 2, HasBonuses: true), new("CastleWindow", 1, 4)],
        [World.Ice] = [new("IceWall", 1, 1), new("IceDrone", 1, 2, HasBonuses: true), new("IceBoth", 2, 4)],
        [World.Jungle] = [new("JungleBay", 1, 1), new("JungleVine", 1, 2, HasBonuses: true), new("JungleBoth", 2, 4)],
        [World.Vulcan] = [new("VulcanFireball", 1, 1), new("VulcanPair", 2, 2, HasBonuses: true), new("VulcanRocks", 3, 4)],
        [World.Training] = [new("Workbench", 2, 1)],
    };

    /// <summary>A player's first battles: each new thing alone. They are over before he can enter another world.</summary>
    private static readonly string[] firstBattles = ["Open", "Open", "Crate", "SwampFly", "SwampFlyBonus"];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Round/ObstaclesHierarchy", new
        {
            _DefaultWorlds = Worlds(strength: 4),
            _EditedWorlds = new[] { Worlds(strength: 1, withBonuses: false), Worlds(strength: 2, withCrate: false), Worlds(strength: 3) }.Select(static worlds => new { _Worlds = worlds }),
            _TutorialWorldData = firstBattles.Select(static layout => new { World = World.Swamp, Obstadcles = Template(layout) }),
        }),
    ];

    /// <param name="strength">Of the players, from 1 to 4.</param>
    /// <param name="withCrate">There are levels with nothing but a crate.</param>
    private static IEnumerable<object> Worlds(int strength, bool withCrate = true, bool withBonuses = true) =>
        Enum.GetValues<World>().Select(world =>
        {
            Layout[] all = [open, .. withCrate ? [crate] : Array.Empty<Layout>(), .. rows[world].Where(layout => layout.For <= strength)];
            return new
            {
                Name = $"{world}",
                Distances = rooms.Select(room => new
                {
                    Obstacles = all.Where(layout => layout.Things <= room.MostThings).Select(layout => Template(withBonuses && layout.HasBonuses ? $"{layout.Name}Bonus" : layout.Name)),
                }),
            };
        });

    private static string Template(string layout) => $"Prefabs/Obstacles/{layout}";
}
