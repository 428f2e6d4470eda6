using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Menus;

/// <summary>Runs the start scene: builds its page and uncovers it.</summary>
public sealed class MenuUIController : Component
{
    /// <summary>Who loads the scene sets it before.</summary>
    public static MenuEntryMode EntryMode { get; set; }

    protected override void OnCreated() => Object.Add<StartPage>();

    protected override void OnStarted() => UITransitionEffect.I.Hide();
}
