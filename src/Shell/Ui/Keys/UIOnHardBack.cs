using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Responds to Escape and the game pad's back button while no other handler is in front. Give it the same action as the visible back or
/// close button. Without an action, the key does nothing, and handlers behind don't receive it either.
/// </summary>
public sealed class UIOnHardBack : Script
{
    public Action? Clicked { get; set; }

    /// <summary>
    /// Whether only the pause button triggers the action. Used in battles, where the game pad's back button has another function.
    /// </summary>
    public bool IsForPause { get; init; }

    /// <summary>Runs the action, unless the object's controls are disabled.</summary>
    public void Press()
    {
        if (CanvasGroup.IsInteractableAt(Transform)) Clicked?.Invoke();
    }

    protected override void OnEnabled()
    {
        if (UIHardBackManager.Exists) UIHardBackManager.I.Register(this);
    }

    protected override void OnDisabled()
    {
        if (UIHardBackManager.Exists) UIHardBackManager.I.Unregister(this);
    }
}
