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
        new("study-workshop-bow", PaperWorld.Swamp, p => Workshop.Draw(p, 0)),
        new("study-workshop-arrows", PaperWorld.Swamp, p => Workshop.Draw(p, 1)),
        new("study-workshop-shield", PaperWorld.Swamp, p => Workshop.Draw(p, 2)),
        new("study-workshop-heart", PaperWorld.Swamp, p => Workshop.Draw(p, 3)),
        new("study-workshop-force", PaperWorld.Swamp, p => Workshop.Draw(p, 4)),
        new("study-workshop-flag", PaperWorld.Swamp, p => Workshop.Draw(p, 5)),
        new("study-workshop-quiver", PaperWorld.Swamp, p => Workshop.Draw(p, 6)),
    ];
}
