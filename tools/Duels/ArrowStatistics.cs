using Kelthorn.Arrows;

namespace Kelthorn.Tools.Duels;

/// <summary>Prints how often bots shoot each special arrow type, and flags types that they never use or use too often.</summary>
internal static class ArrowStatistics
{
    /// <summary>Maximum share of one arrow type among all special arrows shot, in percent.</summary>
    private const int MaxShare = 33;

    /// <summary>Minimum average number of shots per arrow type. With fewer shots, the sample is too small to flag any type.</summary>
    private const int MinShots = 10;

    public static void Print(IReadOnlyList<TurnRecord> turns, TextWriter output)
    {
        var special = turns.Where(static turn => turn.Arrow > ArrowheadType.Empty).ToLookup(static turn => turn.Arrow!.Value);
        int all = special.Sum(static same => same.Count());
        output.WriteLine($"\n{"arrow",-14}   shots   share of shots  hits   damage per hit");
        var kinds = Enum.GetValues<ArrowheadType>().Where(static kind => ArrowheadParams.GetOtherType(kind) is not null && kind != ArrowheadType.Empty);
        foreach (var kind in kinds)
        {
            int shots = special[kind].Count();
            int hits = special[kind].Count(static turn => turn.IsHit);
            int share = 100 * shots / Math.Max(1, all);
            int accuracy = 100 * hits / Math.Max(1, shots);
            float damagePerHit = special[kind].Sum(static turn => turn.Damage) / Math.Max(1, hits);
            output.Write($"{kind,-14} {shots,7} {share,15}% {accuracy,4}% {damagePerHit,16:0.0}");

            bool isCertain = all >= MinShots * Enum.GetValues<ArrowheadType>().Length;
            output.WriteLine(isCertain ? Judge(shots, share) : "");
        }
    }

    private static string Judge(int shots, int share)
    {
        if (shots == 0) return "  never shot";
        return share > MaxShare ? "  too often" : "";
    }
}
