namespace Kelthorn.Tools.Duels;

/// <summary>A question that many battles answer.</summary>
internal interface ITrial
{
    /// <summary>Who meets whom in the battle of this seed. Seeds in a row take turns, so that a series has as many of each; all else is drawn.</summary>
    Encounter Arrange(int seed);

    void Print(IReadOnlyList<Outcome> battles, TextWriter output);
}
