namespace Kelthorn.Engine;

/// <summary>Controls the opacity and pointer input of its object and all descendants.</summary>
public sealed class CanvasGroup : Component
{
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

    /// <summary>Whether an object's controls can be used, according to the canvas groups on the object and its parents.</summary>
    public static bool IsInteractableAt(Transform? node) => AllAllow(node, group => group.Interactable);

    /// <summary>Whether an object can react to the pointer, according to the canvas groups on the object and its parents.</summary>
    public static bool BlocksPointerAt(Transform? node) => AllAllow(node, group => group.BlocksPointer);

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
