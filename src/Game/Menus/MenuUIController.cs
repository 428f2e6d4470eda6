using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Menus;

/// <summary>Runs the start scene: uncovers it as soon as it is there.</summary>
public sealed class MenuUIController : Component
{
    protected override void OnStarted() => UITransitionEffect.I.Hide();
}
