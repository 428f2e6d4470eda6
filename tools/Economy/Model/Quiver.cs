namespace Kelthorn.Tools.Economy.Model;

/// <summary>The quiver, which determines how many arrows players can take into a duel.</summary>
internal static class Quiver
{
    public static readonly QuiverSlotType[] Kinds = [QuiverSlotType.Normal, QuiverSlotType.Rare, QuiverSlotType.Epic];

    /// <summary>Returns the number of quiver slots of the given kind.</summary>
    public static int Slots(QuiverSlotType kind) => kind is QuiverSlotType.Random or QuiverSlotType.Epic ? 1 : 2;

    /// <summary>Returns the number of arrows in each quiver slot of the given kind. Slots aren't refilled during a duel.</summary>
    public static int Capacity(QuiverSlotType kind) => kind == QuiverSlotType.Normal ? 2 : 1;

    /// <summary>
    /// Returns the special arrows that a player puts into the quiver slots of the given kind. Arrows needed for quests come first, then
    /// those with the highest level.
    /// </summary>
    /// <param name="own">The player's upgrade levels.</param>
    /// <param name="slot">Kind of slot to fill.</param>
    /// <param name="wanted">Arrows needed for the player's quests, the most important first.</param>
    public static IEnumerable<ArrowKind> ChooseArrows(UpgradeLevels own, QuiverSlotType slot, params IReadOnlyList<ArrowheadType> wanted) => ArrowKinds.All
        .Where(a => a.Slot == slot && a.Head != ArrowheadType.Empty && own[a.Head] > 0)
        .OrderBy(a => wanted.TakeWhile(head => head != a.Head).Count())
        .ThenByDescending(a => own[a.Head])
        .Take(Slots(slot));
}
