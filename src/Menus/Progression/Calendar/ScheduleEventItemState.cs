using Kelthorn.Engine;

namespace Kelthorn.Progression;

/// <summary>A day of the calendar that was pressed.</summary>
/// <param name="TooltipRoot">Where something can be said about it.</param>
public readonly record struct ScheduleEventItemState(RectTransform TooltipRoot, bool IsTaken, bool CanTake, bool CanLook, bool IsHighlight);
