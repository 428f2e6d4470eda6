using Kelthorn.Engine;

namespace Kelthorn.Progression;

/// <summary>Describes a click on a level of the level map.</summary>
/// <param name="TooltipRoot">Element that a tooltip about the level should point at.</param>
/// <param name="Number">The level that was clicked, starting at 1.</param>
/// <param name="State">State of the level when it was clicked.</param>
public readonly record struct StageClickInfo(RectTransform TooltipRoot, int Number, StageState State);
