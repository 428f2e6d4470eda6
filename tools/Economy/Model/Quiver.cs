namespace Kelthorn.Tools.Economy.Model;

internal static class Quiver
{
    public static readonly SlotKind[] Kinds = [SlotKind.Normal, SlotKind.Rare, SlotKind.Epic];

    public static int Slots(SlotKind kind) => kind is SlotKind.Random or SlotKind.Epic ? 1 : 2;

    /// <summary>How many arrows of one kind a duel allows.</summary>
    public static int Capacity(SlotKind kind) => kind == SlotKind.Normal ? 2 : 1;

    /// <summary>Those that fit: what quests ask for, then the strongest.</summary>
    /// <param name="wanted">The most wanted first.</param>
    public static IEnumerable<ArrowKind> Best(Levels own, SlotKind slot, params IReadOnlyList<Arrowhead> wanted) => Arrows.All
        .Where(a => a.Slot == slot && a.Head != Arrowhead.Empty && own[a.Head] > 0)
        .OrderBy(a => wanted.TakeWhile(head => head != a.Head).Count())
        .ThenByDescending(a => own[a.Head])
        .Take(Slots(slot));
}
