using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Draws canvases and their elements. Children are drawn over their parents, and later siblings over earlier ones.</summary>
internal static class CanvasPainter
{
    /// <summary>Draws a canvas, including nested canvases without their own sorting.</summary>
    /// <param name="canvas">Surface to draw on, in pixels from the top left corner of the screen.</param>
    /// <param name="layer">The canvas to draw.</param>
    public static void Draw(SKCanvas canvas, Canvas layer)
    {
        float alpha = AlphaAbove(layer);
        if (alpha <= 0) return;

        if (alpha < 1) BeginLayer(canvas, layer.Rect, alpha);
        Draw(canvas, layer.Rect, layer);
        if (alpha < 1) canvas.Restore();
    }

    private static void Draw(SKCanvas canvas, RectTransform rect, Canvas layer)
    {
        if (!IsVisible(rect)) return;
        var components = rect.Object.Components;
        int saveCount = canvas.SaveCount;
        int fading = FrameLayers.TransparentGroupCount;
        Mask? mask = null;
        for (int i = 0; i < components.Count; i++)
        {
            if (!components[i].Enabled) continue;
            switch (components[i])
            {
                case Canvas nested when nested != layer && nested.HasOwnSorting:
                    return;
                case CanvasGroup { Opacity: <= 0 }:
                    canvas.RestoreToCount(saveCount);
                    FrameLayers.TransparentGroupCount = fading;
                    return;
                case CanvasGroup { Opacity: < 1 } group:
                    BeginLayer(canvas, rect, group.Opacity);
                    break;
                case Mask it:
                    mask = it;
                    break;
            }
        }

        for (int i = 0; i < components.Count; i++)
            if (components[i] is Graphic { Enabled: true } graphic) Draw(canvas, graphic);

        var children = rect.Children;
        if (children.Count > 0)
        {
            if (mask is not null) Clip(canvas, mask);
            for (int i = 0; i < children.Count; i++)
                if (children[i] is RectTransform child) Draw(canvas, child, layer);
        }

        canvas.RestoreToCount(saveCount);
        FrameLayers.TransparentGroupCount = fading;
        EventSystem.DrawFocus(canvas, rect);
    }

    /// <summary>
    /// Whether a rectangle is drawn if its parent is. While an inactive object fades out, neither its components nor those of its
    /// descendants are running, so the methods of this class check <see cref="Component.Enabled"/> instead.
    /// </summary>
    private static bool IsVisible(RectTransform rect) => rect.Object.ActiveSelf || rect.Object.Get<CanvasGroup>() is { Enabled: true, IsFadingOut: true };

    private static void Draw(SKCanvas canvas, Graphic graphic)
    {
        int saveCount = canvas.Save();
        canvas.Concat(Canvas.ToPixels(graphic.Rect));

        if (!canvas.QuickReject(graphic.Bounds))
        {
            try
            {
                object? look = graphic.AppearanceKey;
                if (look is null && graphic is Sketch)
                {
                    FrameLayers.DrawMoving(canvas, moving => graphic.Draw(moving, graphic.Rect.Size));
                }
                else
                {
                    ReportLook(canvas, graphic, look);
                    graphic.Draw(canvas, graphic.Rect.Size);
                }
            }
            catch (Exception error) { Log.Exception(error, graphic); }
        }

        canvas.RestoreToCount(saveCount);
    }

    /// <summary>
    /// Reports a graphic's appearance to <see cref="FrameLayers"/>, so that unchanged parts of the screen don't have to be redrawn.
    /// </summary>
    private static void ReportLook(SKCanvas canvas, Graphic graphic, object? look)
    {
        if (look is null)
        {
            FrameLayers.MarkAllMoving(canvas);
            return;
        }

        int hash = HashCode.Combine(canvas.TotalMatrix, canvas.DeviceClipBounds, graphic.Rect.Size, graphic.Color, graphic.Grey, look);
        FrameLayers.Report(canvas, graphic, hash);
    }

    private static void Clip(SKCanvas canvas, Mask mask)
    {
        var rect = mask.Object.Rect;
        var toPixels = Canvas.ToPixels(rect);
        var area = new SKRect(0, 0, rect.Width, rect.Height);
        canvas.Save();

        if (mask.Hole is not null)
        {
            FrameLayers.MarkAllMoving(canvas);
            using var hole = mask.Hole(rect.Size);
            hole.Transform(toPixels);
            canvas.ClipPath(hole, SKClipOperation.Difference, antialias: true);
            return;
        }

        if (mask.CornerRadius == 0 && toPixels.SkewX == 0 && toPixels.SkewY == 0)
        {
            canvas.ClipRect(toPixels.MapRect(area), antialias: true);
            return;
        }

        FrameLayers.Report(canvas, (toPixels, mask.CornerRadius));
        using var outline = new SKPathBuilder();
        outline.AddRoundRect(area, mask.CornerRadius, mask.CornerRadius);
        using var shape = outline.Detach();
        shape.Transform(toPixels);
        canvas.ClipPath(shape, antialias: true);
    }

    /// <summary>Returns the combined opacity of all canvas groups above a canvas.</summary>
    private static float AlphaAbove(Canvas layer)
    {
        float alpha = 1;
        for (var node = layer.Transform.Parent; node is not null; node = node.Parent)
            if (node.Object.Get<CanvasGroup>() is { IsRunning: true } group) alpha *= group.Opacity;
        return alpha;
    }

    /// <summary>Begins a semi-transparent drawing layer for a rectangle and its descendants. Restoring the canvas ends the layer.</summary>
    private static void BeginLayer(SKCanvas canvas, RectTransform rect, float alpha)
    {
        using var paint = new SKPaint { ColorF = SKColorF.Empty.WithAlpha(alpha) };
        var bounds = SKRect.Empty;
        ExtendBounds(rect, ref bounds);

        canvas.SaveLayer(bounds, paint);
        FrameLayers.Report(canvas, alpha);
        FrameLayers.TransparentGroupCount++;
    }

    /// <summary>
    /// Extends a layer's bounds, in pixels, to include everything that a rectangle and its descendants draw. Layers with tight bounds are
    /// cheaper.
    /// </summary>
    private static void ExtendBounds(RectTransform rect, ref SKRect bounds)
    {
        if (!IsVisible(rect)) return;
        var components = rect.Object.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not Graphic { Enabled: true } graphic) continue;
            var area = Canvas.ToPixels(rect).MapRect(graphic.Bounds);
            if (bounds.IsEmpty) bounds = area;
            else bounds.Union(area);
        }

        var children = rect.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i] is RectTransform child) ExtendBounds(child, ref bounds);
    }
}
