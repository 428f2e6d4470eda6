namespace Kelthorn.Tools.Economy.Model;

/// <summary>
/// Player strength, which is shown to players and used to find evenly matched opponents. Grows at the same rate as damage and health.
/// </summary>
internal static class Strength
{
    /// <summary>Contribution of the heart, the shield or the bow to a player's strength.</summary>
    public static readonly LinearGrowth Heart = new(400, 64), Shield = new(130, 22), Bow = new(200, 36);

    /// <summary>Contribution of the plain arrows to a player's strength.</summary>
    private static readonly LinearGrowth plainArrow = new(60, 9);

    /// <summary>Contribution of a special arrow to a player's strength, by kind of quiver slot.</summary>
    private static readonly Dictionary<QuiverSlotType, LinearGrowth> specialArrows = new()
    {
        [QuiverSlotType.Normal] = new(25, 7),
        [QuiverSlotType.Rare] = new(35, 8),
        [QuiverSlotType.Epic] = new(60, 9),
    };

    /// <summary>Returns the contribution of an arrow to a player's strength.</summary>
    public static int Of(ArrowKind kind, int level) => (kind.Head == ArrowheadType.Empty ? plainArrow : specialArrows[kind.Slot]).At(level);

    /// <summary>Returns a player's strength. Only counts the best special arrows that fit into the quiver.</summary>
    public static int Of(UpgradeLevels own)
    {
        int sum = Heart.At(own.Heart) + Shield.At(own.Shield) + Bow.At(own.Bow) + plainArrow.At(own[ArrowheadType.Empty]);
        return sum + Quiver.Kinds.SelectMany(slot => Quiver.ChooseArrows(own, slot)).Sum(a => Of(a, own[a.Head]));
    }
}
