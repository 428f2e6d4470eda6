using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>The archers and the level of a simulated battle.</summary>
/// <param name="Left">Archer on the left, who takes the first turn.</param>
/// <param name="Right">Archer on the right.</param>
/// <param name="Subject">Side of the archer whose results are evaluated.</param>
/// <param name="Level">Level used for the battle.</param>
internal sealed record Encounter(Duelist Left, Duelist Right, Side Subject, BattleLevel Level)
{
    /// <summary>Whether this is the left archer's first duel, which has easier rules.</summary>
    public bool IsFirstDuel { get; init; }

    public Duelist this[Side side] => side == Side.Left ? Left : Right;

    /// <summary>Creates an encounter with the evaluated archer on the given side.</summary>
    /// <param name="subject">Archer whose results are evaluated.</param>
    /// <param name="opponent">Opponent of the evaluated archer.</param>
    /// <param name="side">Side of the evaluated archer.</param>
    /// <param name="level">Level used for the battle.</param>
    public static Encounter Create(Duelist subject, Duelist opponent, Side side, BattleLevel level) =>
        side == Side.Left ? new(subject, opponent, side, level) : new(opponent, subject, side, level);

    public override string ToString() => $"{Level}\nLeft: {Left}\nRight: {Right}";
}
