using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>Callbacks for dragging an arrow out of its card or slot. The quiver page handles them.</summary>
internal sealed record ArrowDragCallbacks(Action<ArrowheadType, PointerEvent> Begin, Action<PointerEvent> Move, Action<PointerEvent> End);
