using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Receives the element at which navigation with keys or a gamepad starts.</summary>
public interface IUIKeyTarget
{
    /// <summary>Sets the element that is selected first when the player starts using keys or a gamepad.</summary>
    void Select(SceneObject element);
}
