namespace Kelthorn.Tools.Duels;

/// <summary>A question that many battles answer.</summary>
internal interface ITrial
{
    /// <param name="first">The series begins with this one.</param>
    /// <param name="battles">As many as were asked for.</param>
    IEnumerable<int> GetSeeds(int first, int battles);

    /// <summary>Who meets whom in the battle of this seed. By a <see cref="Rota"/> a series has as many of each; all else is drawn.</summary>
    Encounter Arrange(int seed);

    /// <summary>The battle has begun: who wants to know more than its outcome can look on.</summary>
    void Watch(ICollection<string> problems) { }

    void Print(IReadOnlyList<Outcome> battles, TextWriter output);
}
