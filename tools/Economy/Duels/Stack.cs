namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Arrows of one kind that an archer has in a duel.</summary>
/// <param name="kind">Kind of the arrows.</param>
/// <param name="level">Level of the arrows.</param>
/// <param name="amount">Number of arrows, or -1 if it is unlimited.</param>
internal sealed class Stack(ArrowKind kind, int level, int amount)
{
    private const int Endless = -1;

    public ArrowKind Kind { get; } = kind;

    public int Level { get; } = level;

    public bool IsEmpty => amount == 0;

    /// <summary>Creates an unlimited supply of plain arrows.</summary>
    public static Stack Plain(int level) => new(ArrowKinds.Of(ArrowheadType.Empty), level, Endless);

    /// <summary>
    /// Fills a quiver with plain arrows, the best special arrows for each kind of slot, and one random kind from the rest.
    /// </summary>
    /// <param name="own">Levels of the archer's equipment.</param>
    /// <param name="chance">Random generator.</param>
    /// <param name="wanted">Arrows that the archer needs for quests, most important first. They take precedence over stronger ones.</param>
    public static Stack[] Fill(Levels own, Random chance, IReadOnlyList<ArrowheadType> wanted)
    {
        List<ArrowKind> taken = [.. Quiver.Kinds.SelectMany(k => Quiver.Best(own, k, wanted))];
        ArrowKind[] rest = [.. ArrowKinds.All.Where(a => a.Head != ArrowheadType.Empty && own[a.Head] > 0 && !taken.Contains(a))];
        if (rest.Length > 0) taken.Add(rest[chance.Next(rest.Length)]);

        return [Plain(own[ArrowheadType.Empty]), .. taken.Select(a => new Stack(a, own[a.Head], Quiver.Capacity(a.Slot)))];
    }

    /// <summary>Removes one arrow, unless the supply is unlimited.</summary>
    public void Take()
    {
        if (amount > 0) amount--;
    }
}
