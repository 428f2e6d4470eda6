using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>Who meets whom, and where. The left one begins.</summary>
/// <param name="Subject">The side that the trial is about.</param>
internal sealed record Encounter(Duelist Left, Duelist Right, Side Subject, Ground Ground)
{
    /// <summary>The left one has never won.</summary>
    public bool IsFirst { get; init; }

    public Duelist this[Side side] => side == Side.Left ? Left : Right;

    public static Encounter Between(Duelist subject, Duelist rival, Side side, Ground ground) =>
        side == Side.Left ? new(subject, rival, side, ground) : new(rival, subject, side, ground);

    public override string ToString() => $"{Ground}\nLeft: {Left}\nRight: {Right}";
}
