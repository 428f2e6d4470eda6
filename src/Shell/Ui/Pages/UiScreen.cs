using Morvek.Common;

namespace Tamsel.UI;

/// <summary>Base class for screens. They open and close without an animation, usually while a transition covers them.</summary>
public abstract class UiScreen : UIScript, IUiScreen
{
    public abstract string ScreenName { get; }

    public virtual void OnOpen()
    {
        UiController.SetInteractable(ScreenName, true);
        Object.SetActive(true);
    }

    public virtual void OnClose() => Object.SetActive(false);
}
