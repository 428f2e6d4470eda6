using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Base class for the user interface of a scene: the menus, or the HUD of a battle.</summary>
/// <typeparam name="T">The derived class itself.</typeparam>
public abstract class UIController<T> : SingleUIScript<T>, IUIController where T : UIController<T>
{
    public virtual void Show()
    {
        OnBeforeShow();
        Object.SetActive(true);
    }

    public virtual void Hide() => Object.SetActive(false);

    public virtual void DestroySelf() => Object.DestroyNow();

    public virtual void OnSpaceClick() { }

    public virtual SceneObject GetRootObject() => Object;

    protected abstract void OnBeforeShow();
}
