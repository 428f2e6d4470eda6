using Kelthorn.Look;

namespace Kelthorn.Gallery.Studies;

/// <summary>
/// Whole pages as they should look, with invented players: patterns for the real ones, which take their place here once they exist.
/// </summary>
internal static class PageStudies
{
    public static IEnumerable<Entry> Entries =>
    [
        new("study-duel-castle", PaperWorld.Castle, Duel.Castle),
        new("study-duel-ice", PaperWorld.Ice, Duel.Ice),
        new("study-duel-swamp", PaperWorld.Swamp, Duel.Swamp),
        new("study-duel-volcano", PaperWorld.Volcano, Duel.Volcano),
        new("study-duel-jungle", PaperWorld.Jungle, Duel.Jungle),
        new("study-duel-training", PaperWorld.Training, Duel.Training),
        new("study-won", PaperWorld.Castle, Result.Won),
        new("study-chests", PaperWorld.Castle, Chests.Draw),
        new("study-chests-rates", PaperWorld.Castle, Chests.Rates),
    ];
}
