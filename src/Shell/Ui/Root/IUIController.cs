using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>The user interface of a scene, managed by <see cref="UIManager"/>.</summary>
public interface IUIController
{
    void Show();

    void Hide();

    void DestroySelf();

    /// <summary>
    /// Closes panels that cover the scene. Called when the player interacts with the scene itself, for example by aiming.
    /// </summary>
    void OnSpaceClick();

    SceneObject GetRootObject();
}
