using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>The arrows in flight, by ids that both players' games know.</summary>
public sealed class MissileCounter : MonoSingleton<MissileCounter>
{
    private readonly IDCounter ids = new();
    private readonly SortedDictionary<uint, ArrowController> arrows = [];

    /// <summary>That was handed out.</summary>
    public uint LastId => ids.CurId;

    public int Count => arrows.Count;

    /// <summary>Gives the arrow its id.</summary>
    public void Register(ArrowController arrow)
    {
        arrow.Id = ids.GetNewId();
        arrows[arrow.Id] = arrow;
    }

    public void Unregister(uint id) => arrows.Remove(id);

    /// <summary>The first one for an id that isn't known: nearly always there is only one. Null for 0.</summary>
    public ArrowController? GetArrow(uint id) => id == 0 ? null : arrows.GetValueOrDefault(id) ?? GetFirstArrow();

    public ArrowController? GetFirstArrow() => arrows.Values.FirstOrDefault();

    public ArrowController[] GetArrows() => [.. arrows.Values];

    protected override void Dispose() { }
}
