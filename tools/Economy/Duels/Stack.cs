namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Arrows of one kind that an archer brought.</summary>
internal sealed class Stack(ArrowKind kind, int level, int amount)
{
    private const int Endless = -1;

    public ArrowKind Kind { get; } = kind;
    public int Level { get; } = level;
    public bool IsEmpty => amount == 0;

    public static Stack Plain(int level) => new(ArrowKinds.Of(ArrowheadType.Empty), level, Endless);

    /// <summary>Plain arrows without end, the best of each kind, and one drawn from the rest.</summary>
    /// <inheritdoc cref="Quiver.Best"/>
    public static Stack[] Fill(Levels own, Random chance, IReadOnlyList<ArrowheadType> wanted)
    {
        List<ArrowKind> taken = [.. Quiver.Kinds.SelectMany(k => Quiver.Best(own, k, wanted))];
        ArrowKind[] rest = [.. ArrowKinds.All.Where(a => a.Head != ArrowheadType.Empty && own[a.Head] > 0 && !taken.Contains(a))];
        if (rest.Length > 0) taken.Add(rest[chance.Next(rest.Length)]);
        return [Plain(own[ArrowheadType.Empty]), .. taken.Select(a => new Stack(a, own[a.Head], Quiver.Capacity(a.Slot)))];
    }

    public void Take()
    {
        if (amount > 0) amount--;
    }
}
