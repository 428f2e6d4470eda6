using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>The player's progress in the daily reward calendar.</summary>
public sealed class ScheduleEvents
{
    /// <summary>Name of the player's calendar in the settings. Empty until a calendar has been chosen.</summary>
    public string ConfigName { get; set; } = "";

    /// <summary>When the player took each reward, in UTC, oldest first.</summary>
    public List<DateTime> Schedule { get; set; } = [];

    /// <summary>Returns the player's calendar, or null if none has been chosen yet or the game no longer has it.</summary>
    public ScheduleEventResourceSettings? GetSettings() => ConfigName == "" ? null : SettingsProvider.GetScheduleEventResourceSettings(ConfigName);

    /// <summary>Whether there are rewards left in the calendar. Also true if no calendar has been chosen yet.</summary>
    public bool IsActive() => GetSettings() is not { } calendar || Schedule.Count < calendar.Items.Count;

    /// <summary>Whether the player can take a reward now. They can take one per calendar day, rather than one every 24 hours.</summary>
    /// <param name="now">Current time in UTC.</param>
    public bool CanTake(DateTime now) => IsActive() && (Schedule.Count == 0 || Schedule[^1].ToLocalTime().Date < now.ToLocalTime().Date);

    /// <summary>
    /// Moves future times back to the current time. Otherwise, a reward taken while the device's clock was ahead would block the calendar
    /// until that date.
    /// </summary>
    /// <param name="now">Current time in UTC.</param>
    public void ClampToNow(DateTime now)
    {
        for (int i = 0; i < Schedule.Count; i++)
            if (Schedule[i] > now) Schedule[i] = now;
    }
}
