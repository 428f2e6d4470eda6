using Kelthorn.Look;

namespace Kelthorn.Progression;

/// <summary>Each season is made of the paper of one world, and the next season of that of another. Its settings name the world by the template of its header.</summary>
public static class SeasonPaper
{
    private const string Folder = "BattlePass/Header";

    public static IReadOnlyList<PaperWorld> Worlds { get; } = [.. PaperWorld.Arenas, PaperWorld.Camp];

    public static string PathOf(PaperWorld world) => $"{Folder}{world.Name}";

    public static PaperWorld Of(BpSeasonSettings season) => Worlds.FirstOrDefault(world => PathOf(world) == season.HeaderPanel) ?? PaperWorld.Ice;
}
