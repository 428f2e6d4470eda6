using Kelthorn.Engine;

namespace Kelthorn.Progression;

/// <summary>A level on the map was pressed.</summary>
/// <param name="TooltipRoot">What a tooltip about it points at.</param>
public readonly record struct StageClickInfo(RectTransform TooltipRoot, int Number, StageState State);
