using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Locks all buttons and other controls in one or more objects, including controls that are added later. Controls with
/// <see cref="AlwaysPressable"/> and the control that the tutorial points at remain usable. The controls themselves don't change, so there
/// is nothing to restore afterwards.
/// </summary>
internal sealed class ButtonLock
{
    /// <summary>All locks that are currently in use.</summary>
    private static readonly List<ButtonLock> activeLocks = [];

    /// <summary>The objects whose controls are locked.</summary>
    private readonly List<SceneObject> lockedObjects = [];

    /// <summary>
    /// Callback that returns whether a control is exempt from all locks. The tutorial sets it to exempt the control that it points at.
    /// </summary>
    public static Func<Selectable, bool> IsExempt { get; set; } = static _ => false;

    /// <summary>Returns whether a control is unlocked or exempt from all locks.</summary>
    public static bool CanPress(Selectable button)
    {
        foreach (var activeLock in activeLocks)
        {
            foreach (var lockedObject in activeLock.lockedObjects)
            {
                if (lockedObject.IsAlive() && button.Transform.IsWithin(lockedObject.Transform))
                    return button.Get<AlwaysPressable>() is not null || IsExempt(button);
            }
        }
        return true;
    }

    /// <summary>Locks all controls in an object, in addition to those already locked.</summary>
    public void Lock(SceneObject parent)
    {
        if (!lockedObjects.Contains(parent)) lockedObjects.Add(parent);
        if (!activeLocks.Contains(this)) activeLocks.Add(this);
    }

    /// <summary>Unlocks all objects that were locked through this instance.</summary>
    public void Unlock()
    {
        lockedObjects.Clear();
        activeLocks.Remove(this);
    }
}
