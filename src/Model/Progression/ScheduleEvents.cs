using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>How far the player is in the calendar of daily rewards.</summary>
public sealed class ScheduleEvents
{
    /// <summary>The settings of the calendar that was chosen for him; empty until then.</summary>
    public string ConfigName { get; set; } = "";

    /// <summary>When he took each day's reward, in order and in universal time, as whoever asks gives it.</summary>
    public List<DateTime> Schedule { get; set; } = [];

    /// <summary>Null until a calendar was chosen, and if the game has it no more.</summary>
    public ScheduleEventResourceSettings? GetSettings() => ConfigName == "" ? null : SettingsProvider.GetScheduleEventResourceSettings(ConfigName);

    /// <summary>Some day is left.</summary>
    public bool IsActive() => GetSettings() is not { } calendar || Schedule.Count < calendar.Items.Count;

    /// <summary>One a day of his calendar, not one in 24 hours.</summary>
    public bool CanTake(DateTime now) => IsActive() && (Schedule.Count == 0 || Schedule[^1].ToLocalTime().Date < now.ToLocalTime().Date);

    /// <summary>What was taken while the clock was ahead counts as taken now; else the calendar would stand still until that time comes again.</summary>
    public void ForgetFuture(DateTime now)
    {
        for (int i = 0; i < Schedule.Count; i++)
            if (Schedule[i] > now) Schedule[i] = now;
    }
}
