using Kelthorn.Engine;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>Restricts pointer, keyboard and gamepad input to selected elements of a page, to guide the player through it.</summary>
public static class UIFocusHighlighter
{
    /// <summary>Components added to block input, keyed by the blocked object. <see cref="ResetRoot"/> removes them.</summary>
    private static readonly Dictionary<SceneObject, List<Component>> addedComponents = [];

    /// <summary>Blocks input to an object and all its descendants, except for the given elements.</summary>
    /// <param name="root">Object to block.</param>
    /// <param name="targets">Descendants of the blocked object that the player can still use.</param>
    public static void Highlight(SceneObject root, params ReadOnlySpan<SceneObject> targets)
    {
        ResetRoot(root);
        var added = addedComponents[root] = [];

        // A canvas without an enabled raycaster doesn't react to input.
        AddCanvas(root);
        root.Get<Raycaster>()?.Enabled = false;

        foreach (var target in targets)
        {
            AddCanvas(target);
            if (target.Get<Raycaster>() is null) added.Add(target.Add<Raycaster>());
        }

        void AddCanvas(SceneObject element)
        {
            if (element.Get<Canvas>() is null) added.Add(element.Add<Canvas>());
        }
    }

    /// <summary>Blocks input to the entire page with the given name.</summary>
    public static void HighlightPanel(string page)
    {
        if (UiController.GetPanel(page) is { } panel) Highlight(panel.Object);
    }

    /// <summary>Unblocks an object that was blocked by <see cref="Highlight"/>.</summary>
    public static void ResetRoot(SceneObject root)
    {
        if (!addedComponents.Remove(root, out var added)) return;
        foreach (var component in added) component.DestroyNow();
        if (root.IsAlive()) root.Get<Raycaster>()?.Enabled = true;
    }

    /// <summary>Unblocks all objects that were blocked by <see cref="Highlight"/>.</summary>
    public static void ResetAll()
    {
        foreach (var root in addedComponents.Keys.ToArray()) ResetRoot(root);
    }
}
