using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Tools.Duels;

/// <summary>Measures how beginners do in their first duel, with the arrows they own at that point.</summary>
internal sealed class FirstDuelTrial : ITrial
{
    /// <summary>Aiming error of a beginner, in degrees.</summary>
    private const float AimingError = 6.7f;

    /// <summary>Level of the bot that beginners fight in their first duel.</summary>
    private const int BotLevel = 1;

    /// <summary>Target for the minimum win rate of beginners in their first duel, in percent.</summary>
    private const int MinWins = 85;

    /// <summary>Target for the maximum number of shots that a beginner takes to win, measured as the median of all victories.</summary>
    private const int MaxShots = 8;

    public IEnumerable<int> GetSeeds(int first, int battles) => Enumerable.Range(first, battles);

    public Encounter CreateEncounter(int seed)
    {
        var tutorialLevel = LevelPick.GetFixedLevel(battlesPlayed: 0)!;
        var capacity = ConfigProvider.GetQuiverParams(1).Capacity;
        QuiverEntry[] arrows = [new(ArrowheadType.Shard, Level: 1, capacity[0]), new(ArrowheadType.Laser, Level: 1, capacity[2])];

        var beginner = new Duelist(BotLevel: null, AimingError) { Arrows = arrows };
        var bot = new Duelist(BotLevel) { Arrows = arrows };
        var battleLevel = new BattleLevel(tutorialLevel.World, SettingsProvider.GetLevelSettings().GetTutorDist(), tutorialLevel.Obstadcles);
        return new(beginner, bot, Side.Left, battleLevel) { IsFirstDuel = true };
    }

    public void Print(IReadOnlyList<SimulationResult> battles, TextWriter output)
    {
        // Number of shots in each victory, in ascending order
        int[] shots =
        [
            .. battles.Where(static it => it.IsWon)
                .Select(static it => it.Turns.Count(static turn => turn is { Shooter: Side.Left, Arrow: not null }))
                .Order(),
        ];
        int wins = 100 * shots.Length / battles.Count;
        int medianShots = shots.Length == 0 ? 0 : shots[(shots.Length - 1) / 2];

        output.WriteLine($"{battles.Count} first duels: beginners win {wins} of 100, half of them with at most {medianShots} shots");
        if (wins < MinWins) output.WriteLine($"they should win at least {MinWins}");
        if (medianShots > MaxShots) output.WriteLine($"{MaxShots} shots should be enough");
    }
}
