using Kelthorn.Engine;

namespace Kelthorn.Progression;

/// <summary>Describes a click on a level of the map.</summary>
/// <param name="TooltipRoot">Object that a tooltip about the level points at.</param>
/// <param name="Number">Number of the level.</param>
/// <param name="State">State of the level when it was clicked.</param>
public readonly record struct StageClickInfo(RectTransform TooltipRoot, int Number, StageState State);
