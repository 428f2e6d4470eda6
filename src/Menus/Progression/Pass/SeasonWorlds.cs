using Kelthorn.Look;

namespace Kelthorn.Progression;

/// <summary>
/// Maps seasons to the worlds whose paper colours they use. A season's settings name the world through the template of its header.
/// </summary>
public static class SeasonWorlds
{
    private const string HeaderPrefix = "BattlePass/Header";

    public static IReadOnlyList<PaperWorld> Worlds { get; } = [.. PaperWorld.Arenas, PaperWorld.Camp];

    public static string GetHeaderPath(PaperWorld world) => $"{HeaderPrefix}{world.Name}";

    public static PaperWorld GetWorld(BpSeasonSettings season) => Worlds.FirstOrDefault(world => GetHeaderPath(world) == season.HeaderPanel) ?? PaperWorld.Ice;
}
