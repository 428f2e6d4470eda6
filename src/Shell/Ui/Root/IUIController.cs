using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>The interface of one scene, as the <see cref="UIManager"/> knows it.</summary>
public interface IUIController
{
    void Show();

    void Hide();

    void DestroySelf();

    /// <summary>The player has touched what lies behind the interface.</summary>
    void OnSpaceClick();

    SceneObject GetRootObject();
}
