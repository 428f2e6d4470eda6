namespace Kelthorn.Tools.Economy.Model;

/// <summary>The number that players see and opponents are chosen by. It grows as fast as what it stands for: damage and health.</summary>
internal static class Strength
{
    public static readonly Steps Heart = new(400, 64), Shield = new(130, 22), Bow = new(200, 36);

    private static readonly Steps plainArrow = new(60, 9);
    private static readonly Dictionary<QuiverSlotType, Steps> arrow = new()
    {
        [QuiverSlotType.Normal] = new(25, 7),
        [QuiverSlotType.Rare] = new(35, 8),
        [QuiverSlotType.Epic] = new(60, 9),
    };

    public static int Of(ArrowKind kind, int level) => (kind.Head == ArrowheadType.Empty ? plainArrow : arrow[kind.Slot]).At(level);

    /// <summary>Only the strongest arrows that fit into the quiver count.</summary>
    public static int Of(Levels own)
    {
        int sum = Heart.At(own.Heart) + Shield.At(own.Shield) + Bow.At(own.Bow) + plainArrow.At(own[ArrowheadType.Empty]);
        return sum + Quiver.Kinds.SelectMany(slot => Quiver.Best(own, slot)).Sum(a => Of(a, own[a.Head]));
    }
}
