using Kelthorn.Engine;

namespace Kelthorn.Progression;

/// <summary>State of a day in the calendar of daily rewards after the player has clicked it.</summary>
/// <param name="TooltipRoot">The day's card, to which a tooltip can point.</param>
/// <param name="IsTaken">Whether the player has taken the reward.</param>
/// <param name="CanTake">Whether the player can take the reward now.</param>
/// <param name="CanLook">Not used, always false.</param>
/// <param name="IsHighlight">Whether the day has a tall card.</param>
public readonly record struct ScheduleEventItemState(RectTransform TooltipRoot, bool IsTaken, bool CanTake, bool CanLook, bool IsHighlight);
