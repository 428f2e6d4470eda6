using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// What Escape does while this is the topmost one: the same as the button for back or close that the player sees. Without an action the key does nothing,
/// and what lies behind doesn't hear of it either.
/// </summary>
public sealed class UIOnHardBack : Script
{
    public Action? Clicked { get; set; }

    /// <summary>The game pad's button for back has another meaning here.</summary>
    public bool IsForPause { get; init; }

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
