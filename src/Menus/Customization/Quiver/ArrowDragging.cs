using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>What becomes of an arrow that is dragged out of its place: the page carries it.</summary>
internal sealed record ArrowDragging(Action<ArrowheadType, PointerEvent> Begin, Action<PointerEvent> Move, Action<PointerEvent> End);
