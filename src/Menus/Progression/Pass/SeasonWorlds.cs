using Kelthorn.Look;

namespace Kelthorn.Progression;

/// <summary>
/// Maps each battle pass season to the game world whose colours its pages use. The name of the header template in the season's settings
/// determines the world.
/// </summary>
public static class SeasonWorlds
{
    private const string HeaderPrefix = "BattlePass/Header";

    public static IReadOnlyList<PaperWorld> Worlds { get; } = [.. PaperWorld.Arenas, PaperWorld.Camp];

    public static string GetHeaderPath(PaperWorld world) => $"{HeaderPrefix}{world.Name}";

    public static PaperWorld GetWorld(BpSeasonSettings season) => Worlds.FirstOrDefault(world => GetHeaderPath(world) == season.HeaderPanel) ?? PaperWorld.Ice;
}
