namespace Kelthorn.Tools.Economy.Model;

internal static class Quiver
{
    public static readonly QuiverSlotType[] Kinds = [QuiverSlotType.Normal, QuiverSlotType.Rare, QuiverSlotType.Epic];

    public static int Slots(QuiverSlotType kind) => kind is QuiverSlotType.Random or QuiverSlotType.Epic ? 1 : 2;

    /// <summary>How many arrows of one kind a duel allows.</summary>
    public static int Capacity(QuiverSlotType kind) => kind == QuiverSlotType.Normal ? 2 : 1;

    /// <summary>Those that fit: what quests ask for, then the strongest.</summary>
    /// <param name="wanted">The most wanted first.</param>
    public static IEnumerable<ArrowKind> Best(Levels own, QuiverSlotType slot, params IReadOnlyList<ArrowheadType> wanted) => ArrowKinds.All
        .Where(a => a.Slot == slot && a.Head != ArrowheadType.Empty && own[a.Head] > 0)
        .OrderBy(a => wanted.TakeWhile(head => head != a.Head).Count())
        .ThenByDescending(a => own[a.Head])
        .Take(Slots(slot));
}
