namespace Kelthorn.Tools.Economy.Model;

/// <summary>
/// Calculates player strength, which is shown to players and used to find evenly matched opponents. Strength grows at the same rate as
/// damage and health.
/// </summary>
internal static class Strength
{
    /// <summary>Contributions of the heart, the shield and the bow to player strength, by level.</summary>
    public static readonly LinearGrowth Heart = new(400, 64), Shield = new(130, 22), Bow = new(200, 36);

    /// <summary>Contribution of the plain arrow to player strength, by level.</summary>
    private static readonly LinearGrowth plainArrow = new(60, 9);

    /// <summary>Contribution of each special arrow to player strength, by quiver slot and level.</summary>
    private static readonly Dictionary<QuiverSlotType, LinearGrowth> specialArrows = new()
    {
        [QuiverSlotType.Normal] = new(25, 7),
        [QuiverSlotType.Rare] = new(35, 8),
        [QuiverSlotType.Epic] = new(60, 9),
    };

    /// <summary>Returns an arrow's contribution to player strength at the given level.</summary>
    public static int Of(ArrowKind kind, int level) => (kind.Head == ArrowheadType.Empty ? plainArrow : specialArrows[kind.Slot]).At(level);

    /// <summary>
    /// Returns the strength of a player with the given upgrade levels. Of the special arrows, only the best that fit into the quiver count.
    /// </summary>
    public static int Of(UpgradeLevels own)
    {
        int sum = Heart.At(own.Heart) + Shield.At(own.Shield) + Bow.At(own.Bow) + plainArrow.At(own[ArrowheadType.Empty]);
        return sum + Quiver.Kinds.SelectMany(slot => Quiver.ChooseArrows(own, slot)).Sum(a => Of(a, own[a.Head]));
    }
}
