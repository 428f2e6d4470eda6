/*
 * Tallies the special arrows shot in recorded turns by kind and prints each kind's share, hit rate
 * and mean damage per hit, marking kinds shot too often or never.
 */
using Kelthorn.Arrows;

namespace Kelthorn.Tools.Duels;

/// <summary>Which special arrows bots shoot: none never, and none nearly always.</summary>
internal static class ArrowUse
{
    private const int MostOfAHundred = 33;

    /// <summary>Fewer shots of a kind say nothing.</summary>
    private const int LeastShots = 10;

    public static void Print(IReadOnlyList<Turn> turns, TextWriter output)
    {
        // A null arrow, meaning no shot, fails this comparison just as a plain one does, so both
        // are left out.
        var special = turns.Where(static turn => turn.Arrow > ArrowheadType.Empty).ToLookup(static turn => turn.Arrow!.Value);
        int all = special.Sum(static same => same.Count());
        output.WriteLine($"\n{"arrow",-14}   shots  of special ones  hits  damage of a hit");
        foreach (var kind in Enum.GetValues<ArrowheadType>().Where(static kind => ArrowheadParams.KindOf(kind) is not null && kind != ArrowheadType.Empty))
        {
            // Division rounds down, so 67 of 200 shots give 33, which isn't yet too often.
            int shots = special[kind].Count(), hits = special[kind].Count(static turn => turn.IsHit), share = 100 * shots / Math.Max(1, all);
            output.Write($"{kind,-14} {shots,7} {share,15}% {100 * hits / Math.Max(1, shots),4}% {special[kind].Sum(static turn => turn.Damage) / Math.Max(1, hits),16:0.0}");
            // Compares the total over all kinds, not this kind's shots: 12 enum values would
            // require 120.
            bool isCertain = all >= LeastShots * Enum.GetValues<ArrowheadType>().Length;
            output.WriteLine(!isCertain ? "" : shots == 0 ? "  never shot" : share > MostOfAHundred ? "  too often" : "");
        }
    }
}
