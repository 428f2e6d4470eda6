namespace Kelthorn.Engine;

/// <summary>Holds for everything at and below its object.</summary>
public sealed class CanvasGroup : Component
{
    /// <summary>0 is invisible, but still takes the pointer. The group fades as one: what lies behind an element doesn't shine through.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Off: buttons and their kin below look and act switched off.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Off: the pointer goes through to what lies behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>Whether groups further up say nothing about this one's <see cref="Interactable"/> and <see cref="BlocksPointer"/>.</summary>
    public bool IgnoresParents { get; set; }

    /// <summary>Whether no group at or above an object switches it off.</summary>
    public static bool IsInteractableAt(Transform? at) => Holds(at, group => group.Interactable);

    /// <summary>Whether no group at or above an object lets the pointer through.</summary>
    public static bool BlocksPointerAt(Transform? at) => Holds(at, group => group.BlocksPointer);

    private static bool Holds(Transform? at, Func<CanvasGroup, bool> says)
    {
        for (; at is not null; at = at.Parent)
        {
            if (at.Object.Get<CanvasGroup>() is not { IsRunning: true } group) continue;
            if (!says(group)) return false;
            if (group.IgnoresParents) return true;
        }
        return true;
    }
}
