using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Tools.Duels;

/// <summary>
/// Measures how strong each kind of special arrow is. An archer with three of them fights an equally skilled opponent who only has plain
/// arrows.
/// </summary>
/// <param name="wanted">Kinds of arrows to test, or an empty array to test all of them.</param>
internal sealed class ArrowTrial(ArrowheadType[] wanted) : ITrial
{
    /// <summary>Number of special arrows that the archer has in each battle.</summary>
    private const int Arrows = 3;

    /// <summary>Minimum and maximum percentage of wins with special arrows, for players of any skill level.</summary>
    private const int Least = 42, Most = 68;

    /// <summary>Tolerance for random variation, in percentage points.</summary>
    private const int Chance = 4;

    /// <summary>Aiming errors of good, average and poor players, in degrees.</summary>
    private const float Good = 3, Middling = 4.6f, Poor = 7;

    private static readonly float[] hands = [Good, Middling, Poor];
    private static readonly int[] gears = [1, 8, 15];
    private static readonly Side[] sides = [Side.Left, Side.Right];

    private readonly ArrowheadType[] kinds =
    [
        .. ConfigProvider.GetCloudArrowConfig().ArrowTypes
            .Select(static kind => kind.ArrowType)
            .Where(static kind => kind != ArrowheadType.Empty)
            .OrderBy(RarityOf),
    ];

    /// <inheritdoc/>
    /// <param name="first">First seed of the series.</param>
    /// <param name="battles">Number of battles for each kind of arrow and each of the three skill levels.</param>
    public IEnumerable<int> GetSeeds(int first, int battles)
    {
        var seeds = Enumerable.Range(first, battles * kinds.Length * hands.Length);
        return seeds.Where(seed => wanted.Length == 0 || wanted.Contains(new Rota(seed).Next(kinds)));
    }

    public Encounter Arrange(int seed)
    {
        var rota = new Rota(seed);
        var kind = rota.Next(kinds);
        float hand = rota.Next(hands);
        var side = rota.Next(sides);
        var opponent = new Duelist(Bot: null, hand, rota.Next(gears));
        return Encounter.Between(opponent with { Arrows = [new(kind, opponent.Gear, Arrows)] }, opponent, side, Ground.Draw());
    }

    public void Print(IReadOnlyList<Outcome> battles, TextWriter output)
    {
        output.WriteLine($"wins out of 100 with {Arrows} special arrows against plain ones, for a good, an average and a poor player");
        var wins = battles.GroupBy(static it => KindIn(it))
            .ToDictionary(static it => it.Key, static same => Array.ConvertAll(hands, hand => WinsOf(same, hand)));
        foreach (var (kind, shares) in wins.OrderBy(static it => RarityOf(it.Key)))
        {
            string numbers = string.Concat(shares.Select(static share => $"{share,5:0}"));
            string faults = string.Concat(FindFaults(kind, shares).Select(static fault => $"   {fault}"));
            output.WriteLine($"  {kind,-8} {RarityOf(kind),-7}{numbers}{faults}");
        }

        if (wins.Count < 2) return;
        var leaders = Enumerable.Range(0, hands.Length).Select(hand => wins.MaxBy(it => it.Value[hand]).Key).ToArray();
        if (leaders.Distinct().Count() == 1) output.WriteLine($"  {leaders[0]} is the best arrow for all players");
    }

    /// <summary>Returns a warning for each target that a kind of arrow misses.</summary>
    /// <param name="kind">Kind of the special arrows.</param>
    /// <param name="wins">Percentages of wins for good, average and poor players.</param>
    private static IEnumerable<string> FindFaults(ArrowheadType kind, float[] wins)
    {
        var (min, max) = RarityOf(kind) switch
        {
            QuiverSlotType.Normal => (50, 56),
            QuiverSlotType.Rare => (52, 59),
            _ => (54, 62),
        };

        float average = wins[Array.IndexOf(hands, Middling)];
        if (average < min - Chance || average > max + Chance) yield return $"the average player should win {min} to {max}";
        if (wins.Min() < Least || wins.Max() > Most) yield return $"nobody should win fewer than {Least} or more than {Most}";
    }

    /// <summary>Returns the percentage of battles that players with a given aiming error have won with special arrows.</summary>
    private static float WinsOf(IEnumerable<Outcome> battles, float hand) =>
        battles.Where(it => it.Encounter.Left.Error == hand).Select(static it => it.IsWon ? 100f : 0).DefaultIfEmpty().Average();

    /// <summary>Returns the kind of special arrow that was tested in a battle.</summary>
    private static ArrowheadType KindIn(Outcome battle) => battle.Encounter[battle.Encounter.Subject].Arrows[0].Type;

    private static QuiverSlotType RarityOf(ArrowheadType kind) => ConfigProvider.GetCloudArrowConfig().GetArrowType(kind)!.ArrowRarity;
}
