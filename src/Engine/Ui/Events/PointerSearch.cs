using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Finds what lies under a point of the screen, topmost first: the order of drawing backwards.</summary>
internal sealed class PointerSearch
{
    private readonly Vector2 point;
    private readonly List<PointerHit> hits;
    private readonly bool firstOnly;
    private Canvas layer = null!;

    private PointerSearch(Vector2 point, List<PointerHit> hits, bool firstOnly) => (this.point, this.hits, this.firstOnly) = (point, hits, firstOnly);

    /// <param name="point">Pixels, y up.</param>
    /// <param name="hits">Takes what is found.</param>
    /// <param name="firstOnly">Stop at the topmost element.</param>
    public static void Run(Vector2 point, List<PointerHit> hits, bool firstOnly)
    {
        var search = new PointerSearch(point, hits, firstOnly);
        var layers = Canvas.Running.Where(c => c.IsLayer).Reverse().OrderByDescending(c => c.SortingLayer).ThenByDescending(c => c.SortingOrder);
        foreach (var layer in layers)
        {
            search.layer = layer;
            if (search.Look(layer.Rect, layer, isOpen: false, isSolid: CanvasGroup.BlocksPointerAt(layer.Transform.Parent))) return;
        }
    }

    /// <summary>True when the search is over.</summary>
    /// <param name="isOpen">Whether the canvas this rectangle belongs to takes the pointer.</param>
    /// <param name="isSolid">Whether the groups above let it be hit.</param>
    private bool Look(RectTransform rect, Canvas canvas, bool isOpen, bool isSolid)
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
                    isOpen = rect.Object.Get<Raycaster>() is { IsRunning: true };
                    break;
                case CanvasGroup group:
                    isSolid = group.BlocksPointer && (isSolid || group.IgnoresParents);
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
                if (children[i] is RectTransform child && Look(child, canvas, isOpen, isSolid)) return true;
        }
        if (!isOpen || !isSolid) return false;
        for (int i = components.Count - 1; i >= 0; i--)
        {
            if (components[i] is not Graphic { IsRunning: true, IsTarget: true } graphic || !graphic.IsHit(Canvas.ToLocal(rect, point))) continue;
            hits.Add(new(graphic, canvas));
            if (firstOnly) return true;
        }
        return false;
    }
}
