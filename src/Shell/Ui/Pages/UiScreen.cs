using Morvek.Common;

namespace Tamsel.UI;

/// <summary>The script of a screen: comes and goes at once, under cover of a transition.</summary>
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
