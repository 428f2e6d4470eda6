using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Tools.Duels;

/// <summary>What each kind of arrow is worth: an archer with three of it meets one of the same hand who has plain ones alone.</summary>
/// <param name="wanted">The kinds that are tried; all if there are none.</param>
internal sealed class ArrowTrial(ArrowheadType[] wanted) : ITrial
{
    private const int Arrows = 3;

    /// <summary>Wins of a hundred that are too few and too many in any hand.</summary>
    private const int Least = 42, Most = 68;

    /// <summary>What chance may add to a goal.</summary>
    private const int Chance = 4;

    /// <summary>Degrees by which they err.</summary>
    private const float Good = 3, Middling = 4.6f, Poor = 7;

    private static readonly float[] hands = [Good, Middling, Poor];
    private static readonly int[] gears = [1, 8, 15];
    private static readonly Side[] sides = [Side.Left, Side.Right];

    private readonly ArrowheadType[] kinds =
        [.. ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static kind => kind.ArrowType).Where(static kind => kind != ArrowheadType.Empty).OrderBy(RarityOf)];

    /// <summary>So many for each kind in each hand.</summary>
    public IEnumerable<int> GetSeeds(int first, int battles) =>
        Enumerable.Range(first, battles * kinds.Length * hands.Length).Where(seed => wanted.Length == 0 || wanted.Contains(new Rota(seed).Next(kinds)));

    public Encounter Arrange(int seed)
    {
        var rota = new Rota(seed);
        var kind = rota.Next(kinds);
        float hand = rota.Next(hands);
        var side = rota.Next(sides);
        var rival = new Duelist(Bot: null, hand, rota.Next(gears));
        return Encounter.Between(rival with { Arrows = [new(kind, rival.Gear, Arrows)] }, rival, side, Ground.Draw());
    }

    public void Print(IReadOnlyList<Outcome> battles, TextWriter output)
    {
        output.WriteLine($"{Arrows} arrows of a kind, against plain ones alone, win so many of 100; with a good, a middling and a poor hand");
        var wins = battles.GroupBy(static it => KindIn(it)).ToDictionary(static it => it.Key, static same => Array.ConvertAll(hands, hand => WinsOf(same, hand)));
        foreach (var (kind, each) in wins.OrderBy(static it => RarityOf(it.Key)))
            output.WriteLine($"  {kind,-8} {RarityOf(kind),-7}{string.Concat(each.Select(static share => $"{share,5:0}"))}{string.Concat(FindFaults(kind, each).Select(static fault => $"   {fault}"))}");
        if (wins.Count < 2) return;
        var leaders = Enumerable.Range(0, hands.Length).Select(hand => wins.MaxBy(it => it.Value[hand]).Key).ToArray();
        if (leaders.Distinct().Count() == 1) output.WriteLine($"  {leaders[0]} leads in all hands");
    }

    private static IEnumerable<string> FindFaults(ArrowheadType kind, float[] wins)
    {
        var (from, to) = RarityOf(kind) switch { QuiverSlotType.Normal => (50, 56), QuiverSlotType.Rare => (52, 59), _ => (54, 62) };
        float middling = wins[Array.IndexOf(hands, Middling)];
        if (middling < from - Chance || middling > to + Chance) yield return $"the middling hand should win {from} to {to}";
        if (wins.Min() < Least || wins.Max() > Most) yield return $"nobody should win less than {Least} or more than {Most}";
    }

    private static float WinsOf(IEnumerable<Outcome> battles, float hand) =>
        battles.Where(it => it.Encounter.Left.Error == hand).Select(static it => it.IsWon ? 100f : 0).DefaultIfEmpty().Average();

    private static ArrowheadType KindIn(Outcome battle) => battle.Encounter[battle.Encounter.Subject].Arrows[0].Type;

    private static QuiverSlotType RarityOf(ArrowheadType kind) => ConfigProvider.GetCloudArrowConfig().GetArrowType(kind)!.ArrowRarity;
}
