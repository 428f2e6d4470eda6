using Kelthorn.Look;

namespace Kelthorn.Progression;

/// <summary>
/// Maps each season to the world whose colours its pages use. The season's settings choose the world through the name of the header
/// template.
/// </summary>
public static class SeasonWorlds
{
    private const string HeaderPrefix = "BattlePass/Header";

    public static IReadOnlyList<PaperWorld> Worlds { get; } = [.. PaperWorld.Arenas, PaperWorld.Camp];

    public static string GetHeaderPath(PaperWorld world) => $"{HeaderPrefix}{world.Name}";

    public static PaperWorld GetWorld(BpSeasonSettings season) => Worlds.FirstOrDefault(world => GetHeaderPath(world) == season.HeaderPanel) ?? PaperWorld.Ice;
}
