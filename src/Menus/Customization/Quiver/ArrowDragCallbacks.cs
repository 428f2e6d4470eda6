using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>Callbacks for dragging an arrow from its card or quiver slot, provided by the <see cref="QuiverScreen"/>.</summary>
internal sealed record ArrowDragCallbacks(Action<ArrowheadType, PointerEvent> Begin, Action<PointerEvent> Move, Action<PointerEvent> End);
