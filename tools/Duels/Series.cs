using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Duels;

/// <summary>Many duels of bots of every level, each with a seed of its own.</summary>
/// <param name="Person">Whom they meet, with plain arrows only; nobody for their equals, with all kinds.</param>
internal sealed record Series(int Battles, int Seed, Duelist? Person)
{
    private const int Worlds = 5;

    /// <summary>Plays every so many-th battle, from the given one on.</summary>
    public Tally[] Play(Arena arena, int from, int step)
    {
        Tally[] tallies = [.. BotDifficulties.GetDifficultyLevels().Select(static level => new Tally(level))];
        for (int i = from; i < Battles; i += step)
        {
            int at = i % tallies.Length, round = i / tallies.Length;
            var bot = new Duelist(tallies[at].Bot, HasSpecialArrows: Person is null);
            var side = (Side)(round % 2);                       // the left one begins
            var (left, right) = side == Side.Left ? (bot, Person ?? bot) : (Person ?? bot, bot);
            tallies[at] = tallies[at].With(arena.Fight(Seed + i, left, right, (World)(round / 2 % Worlds)), side);
        }
        return tallies;
    }
}
