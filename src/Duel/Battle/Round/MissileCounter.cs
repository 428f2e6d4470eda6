using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Keeps track of the arrows in flight. Their IDs are the same on both clients.</summary>
public sealed class MissileCounter : MonoSingleton<MissileCounter>
{
    private readonly IDCounter ids = new();
    private readonly SortedDictionary<uint, ArrowController> arrows = [];

    /// <summary>The most recently assigned arrow ID.</summary>
    public uint LastId => ids.CurId;

    public int Count => arrows.Count;

    /// <summary>Adds an arrow and gives it the next ID.</summary>
    public void Register(ArrowController arrow)
    {
        arrow.Id = ids.GetNewId();
        arrows[arrow.Id] = arrow;
    }

    public void Unregister(uint id) => arrows.Remove(id);

    /// <summary>
    /// Returns the arrow with the given ID, or null if the ID is 0. Falls back to the first arrow if the ID is unknown, because there is
    /// rarely more than one.
    /// </summary>
    public ArrowController? GetArrow(uint id) => id == 0 ? null : arrows.GetValueOrDefault(id) ?? GetFirstArrow();

    public ArrowController? GetFirstArrow() => arrows.Values.FirstOrDefault();

    public ArrowController[] GetArrows() => [.. arrows.Values];

    protected override void Dispose() { }
}
