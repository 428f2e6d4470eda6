namespace Kelthorn.Progression;

/// <summary>How far the player is in the calendar of daily rewards.</summary>
public sealed class ScheduleEvents
{
    /// <summary>The settings of the calendar that was chosen for him; empty until then.</summary>
    public string ConfigName { get; set; } = "";

    /// <summary>When he took each day's reward, in order.</summary>
    public List<DateTime> Schedule { get; set; } = [];
}
