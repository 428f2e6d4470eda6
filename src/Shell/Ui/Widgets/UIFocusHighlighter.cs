using Kelthorn.Engine;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>Leaves only a few things on a page that can be pressed, while the player is led through it. Keys can reach nothing else either.</summary>
public static class UIFocusHighlighter
{
    private static readonly Dictionary<SceneObject, List<Component>> highlighted = [];

    /// <param name="root">What is closed.</param>
    /// <param name="targets">What stays open in it.</param>
    public static void Highlight(SceneObject root, params ReadOnlySpan<SceneObject> targets)
    {
        ResetRoot(root);
        var added = highlighted[root] = [];
        AddCanvas(root);
        root.Get<Raycaster>()?.Enabled = false;
        foreach (var target in targets)
        {
            AddCanvas(target);
            if (target.Get<Raycaster>() is null) added.Add(target.Add<Raycaster>());
        }

        void AddCanvas(SceneObject to)
        {
            if (to.Get<Canvas>() is null) added.Add(to.Add<Canvas>());
        }
    }

    /// <summary>Closes a whole page.</summary>
    public static void HighlightPanel(string page)
    {
        if (UiController.GetPanel(page) is { } panel) Highlight(panel.Object);
    }

    public static void ResetRoot(SceneObject root)
    {
        if (!highlighted.Remove(root, out var added)) return;
        foreach (var component in added) component.DestroyNow();
        if (root.IsAlive()) root.Get<Raycaster>()?.Enabled = true;
    }

    public static void ResetAll()
    {
        foreach (var root in highlighted.Keys.ToArray()) ResetRoot(root);
    }
}
