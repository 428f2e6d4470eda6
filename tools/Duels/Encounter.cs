using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>The archers and the level of a simulated battle.</summary>
/// <param name="Left">Archer on the left, who takes the first turn.</param>
/// <param name="Right">Archer on the right.</param>
/// <param name="Subject">Side of the archer whose results are evaluated.</param>
/// <param name="Ground">Level where the archers meet.</param>
internal sealed record Encounter(Duelist Left, Duelist Right, Side Subject, Ground Ground)
{
    /// <summary>Whether this is the first duel of the archer on the left, which has easier rules.</summary>
    public bool IsFirst { get; init; }

    public Duelist this[Side side] => side == Side.Left ? Left : Right;

    /// <summary>Creates an encounter in which either archer can be on the left.</summary>
    /// <param name="subject">Archer whose results are evaluated.</param>
    /// <param name="rival">The opponent.</param>
    /// <param name="side">Side of <paramref name="subject"/>.</param>
    /// <param name="ground">Level where the archers meet.</param>
    public static Encounter Between(Duelist subject, Duelist rival, Side side, Ground ground) =>
        side == Side.Left ? new(subject, rival, side, ground) : new(rival, subject, side, ground);

    public override string ToString() => $"{Ground}\nLeft: {Left}\nRight: {Right}";
}
