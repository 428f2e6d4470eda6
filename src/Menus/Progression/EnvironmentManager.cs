using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Will dress the menus for the season; so far they stay as they are.</summary>
public sealed class EnvironmentManager : StrictSingleton<EnvironmentManager>
{
    protected override void OnInit() => Object.Keep();
}
