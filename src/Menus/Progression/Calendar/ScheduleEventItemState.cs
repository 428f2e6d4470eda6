using Kelthorn.Engine;

namespace Kelthorn.Progression;

/// <summary>State of a day in the daily rewards calendar, passed to the listeners when the player clicks it.</summary>
/// <param name="TooltipRoot">The day's card, which a tooltip can point to.</param>
/// <param name="IsTaken">Whether the player has claimed the reward.</param>
/// <param name="CanTake">Whether the player can claim the reward now.</param>
/// <param name="CanLook">Unused, always false.</param>
/// <param name="IsHighlight">Whether the day is highlighted with a tall card.</param>
public readonly record struct ScheduleEventItemState(RectTransform TooltipRoot, bool IsTaken, bool CanTake, bool CanLook, bool IsHighlight);
