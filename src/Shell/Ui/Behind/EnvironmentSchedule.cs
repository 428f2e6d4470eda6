using Kelthorn.Engine;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Shows something only at some times of the year. It looks at the clock each time when the page behind which it lies opens.</summary>
public sealed class EnvironmentSchedule(IReadOnlyList<ScheduleEinable> ranges, SceneObject effect) : UIScript
{
    protected override void OnEnabled() => effect.SetActive(ranges.Any(static range => range.Dates is { } dates && dates.Contains(EnvironmentManager.Now)));
}
