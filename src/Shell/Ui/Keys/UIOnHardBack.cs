using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Responds to Escape and the gamepad's back button while no other handler is in front. Give it the same action as the visible back or
/// close button. Without an action, it only blocks these keys for the handlers behind it.
/// </summary>
public sealed class UIOnHardBack : Script
{
    public Action? Clicked { get; set; }

    /// <summary>
    /// Whether the gamepad's pause button triggers the action instead of its back button, which has another function in battles. Escape
    /// works in both cases.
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
