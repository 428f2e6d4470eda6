using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Closes all that can be pressed below an object, also what comes there later, but for ways out, the settings (<see cref="AlwaysPressable"/>) and what the player is
/// being led to. Nothing about the buttons themselves is changed, so nothing can be left behind.
/// </summary>
internal sealed class ButtonLock
{
    private static readonly List<ButtonLock> closed = [];

    private readonly List<SceneObject> roots = [];

    /// <summary>What can be pressed behind every lock; whoever leads the player somewhere says it.</summary>
    public static Func<Selectable, bool> IsWanted { get; set; } = static _ => false;

    /// <summary>Whether no lock keeps the player from pressing it.</summary>
    public static bool IsOpen(Selectable button)
    {
        foreach (var held in closed)
            foreach (var root in held.roots)
                if (root.IsAlive() && button.Transform.IsBelow(root.Transform)) return button.Get<AlwaysPressable>() is not null || IsWanted(button);
        return true;
    }

    public void Close(SceneObject parent)
    {
        if (!roots.Contains(parent)) roots.Add(parent);
        if (!closed.Contains(this)) closed.Add(this);
    }

    public void Open()
    {
        roots.Clear();
        closed.Remove(this);
    }
}
