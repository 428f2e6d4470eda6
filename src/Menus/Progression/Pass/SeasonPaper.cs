using Kelthorn.Look;

namespace Kelthorn.Progression;

/// <summary>
/// Maps seasons to the worlds whose paper colours they use. A season's settings name the world through the template of its header.
/// </summary>
public static class SeasonPaper
{
    private const string Folder = "BattlePass/Header";

    public static IReadOnlyList<PaperWorld> Worlds { get; } = [.. PaperWorld.Arenas, PaperWorld.Camp];

    public static string PathOf(PaperWorld world) => $"{Folder}{world.Name}";

    public static PaperWorld Of(BpSeasonSettings season) => Worlds.FirstOrDefault(world => PathOf(world) == season.HeaderPanel) ?? PaperWorld.Ice;
}
