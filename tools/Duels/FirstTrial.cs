using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Tools.Duels;

/// <summary>Measures how beginners do in their first duel, with the arrows that they have by then.</summary>
internal sealed class FirstTrial : ITrial
{
    /// <summary>Aiming error of a beginner, in degrees.</summary>
    private const float Error = 6.7f;

    /// <summary>Level of the bot that a beginner meets.</summary>
    private const int Bot = 1;

    /// <summary>Percentage of their first duels that beginners should win.</summary>
    private const int LeastWins = 85;

    /// <summary>Number of shots that should be enough for half of the victories.</summary>
    private const int MostShots = 8;

    public IEnumerable<int> GetSeeds(int first, int battles) => Enumerable.Range(first, battles);

    public Encounter Arrange(int seed)
    {
        var level = LevelPick.TutorialLevel(played: 0)!;
        var capacity = ConfigProvider.GetQuiverParams(1).Capacity;
        QuiverEntry[] arrows = [new(ArrowheadType.Shard, Level: 1, capacity[0]), new(ArrowheadType.Laser, Level: 1, capacity[2])];

        var beginner = new Duelist(Bot: null, Error) { Arrows = arrows };
        var bot = new Duelist(Bot) { Arrows = arrows };
        var ground = new Ground(level.World, SettingsProvider.GetLevelSettings().GetTutorDist(), level.Obstadcles);
        return new(beginner, bot, Side.Left, ground) { IsFirst = true };
    }

    public void Print(IReadOnlyList<Outcome> battles, TextWriter output)
    {
        // Number of shots in each victory, in ascending order
        int[] shots =
        [
            .. battles.Where(static it => it.IsWon)
                .Select(static it => it.Turns.Count(static turn => turn is { Shooter: Side.Left, Arrow: not null }))
                .Order(),
        ];
        int wins = 100 * shots.Length / battles.Count;
        int half = shots.Length == 0 ? 0 : shots[(shots.Length - 1) / 2];

        output.WriteLine($"{battles.Count} first duels: beginners win {wins} of 100, half of them with at most {half} shots");
        if (wins < LeastWins) output.WriteLine($"they should win at least {LeastWins}");
        if (half > MostShots) output.WriteLine($"{MostShots} shots should be enough");
    }
}
