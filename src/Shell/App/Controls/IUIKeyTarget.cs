using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Lets pages choose where keyboard and gamepad navigation starts.</summary>
public interface IUIKeyTarget
{
    /// <summary>Sets the element that is selected first when the player starts using the keyboard or a gamepad.</summary>
    void Select(SceneObject element);
}
