using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Will know which event the calendar has today; so far none.</summary>
public sealed class InGameCalendarEventManager : StrictSingleton<InGameCalendarEventManager>, IInitializableSystem
{
    public string SystemName => "InGameCalendarEventManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
