namespace Kelthorn.Tools.Economy.Duels;

/// <summary>An archer's supply of one arrow type during a duel.</summary>
/// <param name="kind">Type of the arrows.</param>
/// <param name="level">Level of the arrows.</param>
/// <param name="amount">Number of arrows, or -1 for an unlimited supply.</param>
internal sealed class ArrowStack(ArrowKind kind, int level, int amount)
{
    private const int Unlimited = -1;

    public ArrowKind Kind { get; } = kind;

    public int Level { get; } = level;

    public bool IsEmpty => amount == 0;

    /// <summary>Creates an unlimited supply of plain arrows.</summary>
    public static ArrowStack CreatePlain(int level) => new(ArrowKinds.Of(ArrowheadType.Empty), level, Unlimited);

    /// <summary>
    /// Chooses the arrows for a duel: plain arrows, the best special arrows for each slot type, and one random type from the rest.
    /// </summary>
    /// <param name="levels">Upgrade levels of the archer's equipment.</param>
    /// <param name="random">Random number generator for choosing the random type.</param>
    /// <param name="questArrows">
    /// Arrow types that the archer needs for quests, most important first. They take precedence over stronger ones.
    /// </param>
    public static ArrowStack[] FillQuiver(UpgradeLevels levels, Random random, IReadOnlyList<ArrowheadType> questArrows)
    {
        List<ArrowKind> taken = [.. Quiver.Kinds.SelectMany(k => Quiver.ChooseArrows(levels, k, questArrows))];
        ArrowKind[] rest = [.. ArrowKinds.All.Where(a => a.Head != ArrowheadType.Empty && levels[a.Head] > 0 && !taken.Contains(a))];
        if (rest.Length > 0) taken.Add(rest[random.Next(rest.Length)]);

        return [CreatePlain(levels[ArrowheadType.Empty]), .. taken.Select(a => new ArrowStack(a, levels[a.Head], Quiver.Capacity(a.Slot)))];
    }

    /// <summary>Removes one arrow, unless the supply is unlimited.</summary>
    public void RemoveOne()
    {
        if (amount > 0) amount--;
    }
}
