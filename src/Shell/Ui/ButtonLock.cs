using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Locks all buttons and other controls in one or more objects, including controls that are added later. Exceptions are controls with <see
/// cref="AlwaysPressable"/> and the control that the tutorial points at. The controls themselves don't change, so there is nothing to
/// restore afterwards.
/// </summary>
internal sealed class ButtonLock
{
    /// <summary>All locks that are currently in use.</summary>
    private static readonly List<ButtonLock> closed = [];

    /// <summary>The objects whose controls are locked.</summary>
    private readonly List<SceneObject> roots = [];

    /// <summary>Returns whether a control is exempt from all locks. The tutorial uses this for the control that it points at.</summary>
    public static Func<Selectable, bool> IsWanted { get; set; } = static _ => false;

    /// <summary>Whether a control isn't locked by any lock.</summary>
    public static bool IsOpen(Selectable button)
    {
        foreach (var held in closed)
        {
            foreach (var root in held.roots)
            {
                if (root.IsAlive() && button.Transform.IsBelow(root.Transform))
                    return button.Get<AlwaysPressable>() is not null || IsWanted(button);
            }
        }
        return true;
    }

    /// <summary>Locks the controls in an object. Can be called for several objects.</summary>
    public void Close(SceneObject parent)
    {
        if (!roots.Contains(parent)) roots.Add(parent);
        if (!closed.Contains(this)) closed.Add(this);
    }

    /// <summary>Unlocks everything that this lock has locked.</summary>
    public void Open()
    {
        roots.Clear();
        closed.Remove(this);
    }
}
