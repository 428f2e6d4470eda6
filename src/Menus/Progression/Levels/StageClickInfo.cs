using Kelthorn.Engine;

namespace Kelthorn.Progression;

/// <summary>A click on a level of the level map.</summary>
/// <param name="TooltipRoot">Element that a tooltip about the level should point at.</param>
/// <param name="Number">Number of the level.</param>
/// <param name="State">State of the level when it was clicked.</param>
public readonly record struct StageClickInfo(RectTransform TooltipRoot, int Number, StageState State);
