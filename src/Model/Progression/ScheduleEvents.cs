using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>The player's progress in the daily reward calendar.</summary>
public sealed class ScheduleEvents
{
    /// <summary>Name of the player's calendar in the settings. Empty until a calendar has been assigned.</summary>
    public string ConfigName { get; set; } = "";

    /// <summary>When the player claimed each reward, in UTC, oldest first.</summary>
    public List<DateTime> Schedule { get; set; } = [];

    /// <summary>
    /// Returns the settings of the player's calendar, or null if none has been assigned yet or the calendar no longer exists.
    /// </summary>
    public ScheduleEventResourceSettings? GetSettings() => ConfigName == "" ? null : SettingsProvider.GetScheduleEventResourceSettings(ConfigName);

    /// <summary>Whether the calendar has unclaimed rewards left. Also true if no calendar has been assigned yet.</summary>
    public bool IsActive() => GetSettings() is not { } calendar || Schedule.Count < calendar.Items.Count;

    /// <summary>
    /// Whether the player can claim a reward now. The limit is one per calendar day in local time, not one every 24 hours.
    /// </summary>
    /// <param name="now">Current time in UTC.</param>
    public bool CanTake(DateTime now) => IsActive() && (Schedule.Count == 0 || Schedule[^1].ToLocalTime().Date < now.ToLocalTime().Date);

    /// <summary>
    /// Changes claim times in the future to the current time. Otherwise, a reward claimed while the device's clock was ahead would block
    /// the calendar until that date.
    /// </summary>
    /// <param name="now">Current time in UTC.</param>
    public void ClampToNow(DateTime now)
    {
        for (int i = 0; i < Schedule.Count; i++)
            if (Schedule[i] > now) Schedule[i] = now;
    }
}
