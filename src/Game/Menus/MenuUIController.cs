using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Menus;

/// <summary>Runs the start scene: uncovers it as soon as it is there.</summary>
public sealed class MenuUIController : Component
{
    /// <summary>Who loads the scene sets it before.</summary>
    public static MenuEntryMode EntryMode { get; set; }

    protected override void OnStarted() => UITransitionEffect.I.Hide();
}
