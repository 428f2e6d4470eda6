using Kelthorn.Engine;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Shows a seasonal effect only within the given date ranges. Checks the date whenever the object becomes active.</summary>
public sealed class EnvironmentSchedule(IReadOnlyList<ScheduleEinable> ranges, SceneObject effect) : UIScript
{
    protected override void OnEnabled() => effect.SetActive(ranges.Any(static range => range.Dates is { } dates && dates.Contains(EnvironmentManager.Now)));
}
