using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Tools.Duels;

/// <summary>How a beginner does in his first duel, with the arrows that he has got by then.</summary>
internal sealed class FirstTrial : ITrial
{
    /// <summary>Degrees by which a beginner errs, and who meets him.</summary>
    private const float Error = 6.7f;
    private const int Bot = 1;

    /// <summary>What is wanted: wins of a hundred, and shots that are enough for half of them.</summary>
    private const int LeastWins = 85, MostShots = 8;

    public IEnumerable<int> GetSeeds(int first, int battles) => Enumerable.Range(first, battles);

    public Encounter Arrange(int seed)
    {
        var (level, capacity) = (LevelPick.TutorialLevel(played: 0)!, ConfigProvider.GetQuiverParams(1).Capacity);
        QuiverEntry[] arrows = [new(ArrowheadType.Shard, Level: 1, capacity[0]), new(ArrowheadType.Laser, Level: 1, capacity[2])];
        return new(new(Bot: null, Error) { Arrows = arrows }, new(Bot) { Arrows = arrows }, Side.Left, new(level.World, SettingsProvider.GetLevelSettings().GetTutorDist(), level.Obstadcles))
        {
            IsFirst = true,
        };
    }

    public void Print(IReadOnlyList<Outcome> battles, TextWriter output)
    {
        int[] shots = [.. battles.Where(static it => it.IsWon).Select(static it => it.Turns.Count(static turn => turn is { Shooter: Side.Left, Arrow: not null })).Order()];
        int wins = 100 * shots.Length / battles.Count, half = shots.Length == 0 ? 0 : shots[(shots.Length - 1) / 2];
        output.WriteLine($"{battles.Count} first duels: a beginner wins {wins} of 100, half of them with at most {half} shots");
        if (wins < LeastWins) output.WriteLine($"he should win {LeastWins}");
        if (half > MostShots) output.WriteLine($"{MostShots} shots should be enough");
    }
}
