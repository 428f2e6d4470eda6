using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Hit test for UI elements. Searches in reverse drawing order, so the topmost element is found first.</summary>
internal sealed class PointerSearch
{
    private readonly Vector2 point;
    private readonly List<PointerHit> hits;
    private readonly bool firstOnly;

    /// <summary>Canvas to search. Nested canvases with their own sorting are searched separately.</summary>
    private Canvas layer = null!;

    private PointerSearch(Vector2 point, List<PointerHit> hits, bool firstOnly) => (this.point, this.hits, this.firstOnly) = (point, hits, firstOnly);

    /// <summary>Finds the UI elements at a screen position that react to the pointer, and adds them to a list, topmost first.</summary>
    /// <param name="point">Screen position in pixels; y points up.</param>
    /// <param name="hits">List to add the elements to.</param>
    /// <param name="firstOnly">Whether to stop at the topmost element.</param>
    public static void Run(Vector2 point, List<PointerHit> hits, bool firstOnly)
    {
        var search = new PointerSearch(point, hits, firstOnly);
        var layers = Canvas.Running.Where(c => c.IsLayer).Reverse()
            .OrderByDescending(c => c.SortingLayer)
            .ThenByDescending(c => c.SortingOrder);
        foreach (var layer in layers)
        {
            search.layer = layer;
            bool blocksPointer = CanvasGroup.BlocksPointerAt(layer.Transform.Parent);
            if (search.SearchTree(layer.Rect, layer, hasRaycaster: false, blocksPointer)) return;
        }
    }

    /// <summary>Searches a rectangle and its descendants. Returns whether the whole search can stop.</summary>
    /// <param name="rect">Rectangle to search.</param>
    /// <param name="canvas">The nearest canvas above the rectangle.</param>
    /// <param name="hasRaycaster">Whether this canvas has an enabled <see cref="Raycaster"/>.</param>
    /// <param name="blocksPointer">
    /// Whether the canvas groups above the rectangle let its elements react to the pointer and block it for elements behind them.
    /// </param>
    private bool SearchTree(RectTransform rect, Canvas canvas, bool hasRaycaster, bool blocksPointer)
    {
        if (!rect.Object.ActiveSelf) return false;

        bool isMasked = false;
        var components = rect.Object.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (!components[i].IsRunning) continue;
            switch (components[i])
            {
                case Canvas own:
                    if (own != layer && own.HasOwnSorting) return false;
                    canvas = own;
                    hasRaycaster = rect.Object.Get<Raycaster>() is { IsRunning: true };
                    break;
                case CanvasGroup group:
                    blocksPointer = group.BlocksPointer && (blocksPointer || group.IgnoresParents);
                    break;
                case Mask:
                    isMasked = true;
                    break;
            }
        }

        if (!isMasked || rect.Contains(Canvas.ToLocal(rect, point)))
        {
            var children = rect.Children;
            for (int i = children.Count - 1; i >= 0; i--)
                if (children[i] is RectTransform child && SearchTree(child, canvas, hasRaycaster, blocksPointer))
                    return true;
        }

        if (!hasRaycaster || !blocksPointer) return false;

        for (int i = components.Count - 1; i >= 0; i--)
        {
            if (components[i] is not Graphic { IsRunning: true, IsPointerTarget: true } graphic) continue;
            if (!graphic.IsHit(Canvas.ToLocal(rect, point))) continue;
            hits.Add(new(graphic, canvas));
            if (firstOnly) return true;
        }
        return false;
    }
}
