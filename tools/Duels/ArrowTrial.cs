using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Tools.Duels;

/// <summary>
/// Measures how strong each special arrow type is. An archer with three special arrows fights an equally skilled opponent who only has
/// plain arrows.
/// </summary>
/// <param name="testedKinds">Arrow types to test, or an empty array to test all of them.</param>
internal sealed class ArrowTrial(ArrowheadType[] testedKinds) : ITrial
{
    /// <summary>Number of special arrows that the archer has in each battle.</summary>
    private const int ArrowCount = 3;

    /// <summary>Lowest and highest acceptable win rate with special arrows, in percent, for players of any skill level.</summary>
    private const int MinWins = 42, MaxWins = 68;

    /// <summary>
    /// How far an average player's win rate may be outside the intended range for the arrow's rarity, in percentage points. Makes up for
    /// random variation.
    /// </summary>
    private const int Tolerance = 4;

    /// <summary>Aiming errors of good, average and poor players, in degrees.</summary>
    private const float GoodError = 3, AverageError = 4.6f, PoorError = 7;

    private static readonly float[] aimingErrors = [GoodError, AverageError, PoorError];
    private static readonly int[] gearLevels = [1, 8, 15];
    private static readonly Side[] sides = [Side.Left, Side.Right];

    private readonly ArrowheadType[] kinds =
    [
        .. ConfigProvider.GetCloudArrowConfig().ArrowTypes
            .Select(static kind => kind.ArrowType)
            .Where(static kind => kind != ArrowheadType.Empty)
            .OrderBy(GetRarity),
    ];

    /// <summary>Returns the seeds of all battles in a series, excluding arrow types that aren't tested.</summary>
    /// <param name="first">First seed of the series.</param>
    /// <param name="battles">Number of battles for each arrow type and each of the three skill levels.</param>
    public IEnumerable<int> GetSeeds(int first, int battles)
    {
        var seeds = Enumerable.Range(first, battles * kinds.Length * aimingErrors.Length);
        return seeds.Where(seed => testedKinds.Length == 0 || testedKinds.Contains(new RoundRobin(seed).Next(kinds)));
    }

    public Encounter CreateEncounter(int seed)
    {
        var options = new RoundRobin(seed);
        var kind = options.Next(kinds);
        float aimingError = options.Next(aimingErrors);
        var side = options.Next(sides);
        var opponent = new Duelist(BotLevel: null, aimingError, options.Next(gearLevels));
        return Encounter.Create(opponent with { Arrows = [new(kind, opponent.GearLevel, ArrowCount)] }, opponent, side, BattleLevel.PickRandom());
    }

    public void Print(IReadOnlyList<SimulationResult> battles, TextWriter output)
    {
        output.WriteLine($"wins out of 100 with {ArrowCount} special arrows against plain ones, for a good, an average and a poor player");
        var wins = battles.GroupBy(static it => GetTestedKind(it))
            .ToDictionary(static it => it.Key, static same => Array.ConvertAll(aimingErrors, aimingError => GetWins(same, aimingError)));
        foreach (var (kind, shares) in wins.OrderBy(static it => GetRarity(it.Key)))
        {
            string numbers = string.Concat(shares.Select(static share => $"{share,5:0}"));
            string faults = string.Concat(FindMissedTargets(kind, shares).Select(static fault => $"   {fault}"));
            output.WriteLine($"  {kind,-8} {GetRarity(kind),-7}{numbers}{faults}");
        }

        if (wins.Count < 2) return;
        var leaders = Enumerable.Range(0, aimingErrors.Length).Select(i => wins.MaxBy(it => it.Value[i]).Key).ToArray();
        if (leaders.Distinct().Count() == 1) output.WriteLine($"  {leaders[0]} is the best arrow for all players");
    }

    /// <summary>Returns warnings if the win rates with a special arrow type are outside the intended ranges.</summary>
    /// <param name="kind">The special arrow type.</param>
    /// <param name="wins">Win rates of good, average and poor players with these arrows, in percent.</param>
    private static IEnumerable<string> FindMissedTargets(ArrowheadType kind, float[] wins)
    {
        var (min, max) = GetRarity(kind) switch
        {
            QuiverSlotType.Normal => (50, 56),
            QuiverSlotType.Rare => (52, 59),
            _ => (54, 62),
        };

        float average = wins[Array.IndexOf(aimingErrors, AverageError)];
        if (average < min - Tolerance || average > max + Tolerance)
            yield return $"the average player should win {min} to {max}";
        if (wins.Min() < MinWins || wins.Max() > MaxWins)
            yield return $"nobody should win fewer than {MinWins} or more than {MaxWins}";
    }

    /// <summary>Returns the win rate with special arrows for players with the given aiming error, in percent.</summary>
    private static float GetWins(IEnumerable<SimulationResult> battles, float aimingError) =>
        battles.Where(it => it.Encounter.Left.AimingError == aimingError).Select(static it => it.IsWon ? 100f : 0).DefaultIfEmpty().Average();

    /// <summary>Returns the special arrow type that was tested in a battle.</summary>
    private static ArrowheadType GetTestedKind(SimulationResult battle) => battle.Encounter[battle.Encounter.Subject].Arrows[0].Type;

    private static QuiverSlotType GetRarity(ArrowheadType kind) => ConfigProvider.GetCloudArrowConfig().GetArrowType(kind)!.ArrowRarity;
}
