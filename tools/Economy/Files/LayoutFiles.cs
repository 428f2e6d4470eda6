namespace Kelthorn.Tools.Economy.Files;

/// <summary>What may hang and fly between the archers: for each world, each distance, and players of each strength.</summary>
internal static class LayoutFiles
{
    private const string Open = "Open", Crate = "Crate";

    /// <summary>The distances, and how many things there may be at most.</summary>
    private static readonly (int Distance, int MostThings)[] rooms = [(20, 1), (21, 1), (22, 2), (23, 2), (24, int.MaxValue), (25, int.MaxValue)];

    /// <summary>A world's own layouts, the simplest first, each with the number of things in it. A world without any borrows those of the swamp.</summary>
    private static readonly Dictionary<World, (string Name, int Things)[]> rows = new()
    {
        [World.Swamp] = [(Open, 0), (Crate, 1), ("TwoCrates", 2)],
    };

    /// <summary>A player's first battles: each new thing alone.</summary>
    private static readonly string[] firstBattles = [Open, Open, Crate];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Round/ObstaclesHierarchy", new
        {
            _DefaultWorlds = Worlds(static row => row),
            _EditedWorlds = new Func<(string, int)[], IEnumerable<(string, int)>>[]
            {
                static row => [(Open, 0), (Crate, 1), .. New(row).Take(1)],
                static row => [(Open, 0), .. New(row).Take(2)],
                static row => row.SkipLast(1),
            }.Select(static choose => new { _Worlds = Worlds(choose) }),
            _TutorialWorldData = firstBattles.Select(static layout => new { World = World.Swamp, Obstadcles = Template(layout) }),
        }),
    ];

    /// <param name="choose">Which layouts of a row these players meet.</param>
    private static IEnumerable<object> Worlds(Func<(string Name, int Things)[], IEnumerable<(string Name, int Things)>> choose) =>
        Enum.GetValues<World>().Select(world => new
        {
            Name = $"{world}",
            Distances = rooms.Select(room => new
            {
                Obstacles = choose(rows.GetValueOrDefault(world, rows[World.Swamp])).Where(layout => layout.Things <= room.MostThings).Select(static layout => Template(layout.Name)),
            }),
        });

    /// <summary>What is not in every world.</summary>
    private static IEnumerable<(string, int)> New((string Name, int Things)[] row) => row.Where(static layout => layout.Name is not (Open or Crate));

    private static string Template(string layout) => $"Prefabs/Obstacles/{layout}";
}
