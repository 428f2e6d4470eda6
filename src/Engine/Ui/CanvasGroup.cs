namespace Kelthorn.Engine;

/// <summary>Controls the opacity and pointer input of its object and all descendants.</summary>
public sealed class CanvasGroup : Component
{
    /// <summary>The current or most recent fade that <see cref="SetActive"/> has started, or null if there was none.</summary>
    private Tween? fade;

    /// <summary>How far the object has faded in, from 0 to 1.</summary>
    private float visibility = 1;

    /// <summary>
    /// Opacity from 0 to 1. The group fades as a whole, so its elements don't show through each other. An invisible group still blocks the
    /// pointer.
    /// </summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Whether the player can use the controls in the group. If false, they look and behave as if they were disabled.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether the elements in the group react to the pointer. If false, clicks go through to the elements behind them.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>
    /// Whether the group ignores the <see cref="Interactable"/> and <see cref="BlocksPointer"/> settings of its parent groups.
    /// </summary>
    public bool IgnoresParents { get; set; }

    /// <summary>Opacity at which the group is drawn. Combines <see cref="Alpha"/> with the fade of <see cref="SetActive"/>.</summary>
    internal float Opacity => Alpha * visibility;

    /// <summary>Whether the object is already inactive, but is still drawn until it has faded out.</summary>
    internal bool IsFadingOut => !Object.ActiveSelf && fade is { IsRunning: true };

    /// <summary>
    /// Activates the object and fades it in, or deactivates it and fades it out. Only the drawing takes time. An object that is fading in
    /// can be used immediately. One that is fading out is inactive in every respect, and looks as it did when it was deactivated. Canvases
    /// within the object that have their own sorting disappear immediately.
    /// </summary>
    /// <param name="active">Whether to activate the object. Does nothing if it is already in that state.</param>
    /// <param name="seconds">Duration of the fade in real time, in seconds.</param>
    public void SetActive(bool active, float seconds)
    {
        if (Object.ActiveSelf == active) return;
        float from = Object.ActiveSelf || IsFadingOut ? visibility : 0;
        Object.SetActive(active);
        fade?.Stop();
        visibility = from;
        fade = this.Tween(from, active ? 1 : 0, seconds, value => visibility = value, Ease.Linear, useRealTime: true);
    }

    /// <summary>Whether an object's controls can be used, according to the canvas groups on the object and its parents.</summary>
    public static bool IsInteractableAt(Transform? node) => AllAllow(node, group => group.Interactable);

    /// <summary>Whether an object can react to the pointer, according to the canvas groups on the object and its parents.</summary>
    public static bool BlocksPointerAt(Transform? node) => AllAllow(node, group => group.BlocksPointer);

    /// <summary>Ends the fade, because the object has been activated without one or appears together with its parent.</summary>
    protected internal override void OnEnabled()
    {
        fade?.Stop();
        visibility = 1;
    }

    protected internal override void OnDisabled() => fade?.Stop();

    private static bool AllAllow(Transform? node, Func<CanvasGroup, bool> isAllowedBy)
    {
        for (; node is not null; node = node.Parent)
        {
            if (node.Object.Get<CanvasGroup>() is not { IsRunning: true } group) continue;
            if (!isAllowedBy(group)) return false;
            if (group.IgnoresParents) return true;
        }
        return true;
    }
}
