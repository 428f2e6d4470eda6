using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

public static class RectTransformHelper
{
    /// <summary>Changes the pivot of a rectangle without moving the rectangle on the screen.</summary>
    public static void SetPivotKeepPosition(this RectTransform rect, Vector2 pivot)
    {
        var scale = rect.LocalScale;
        var offset = (rect.Pivot - pivot) * rect.Size * new Vector2(scale.X, scale.Y);
        rect.Pivot = pivot;
        rect.LocalPosition -= Vector3.Transform(new(offset, 0), rect.LocalRotation);
    }

    /// <summary>Returns the bounds of a rectangle in canvas world space. Only correct if the rectangle isn't rotated.</summary>
    public static Area GetWorldRect(this RectTransform rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return Area.Between(new(corners[0].X, corners[0].Y), new(corners[2].X, corners[2].Y));
    }

    public static bool Overlaps(this RectTransform a, RectTransform b)
    {
        Area own = a.GetWorldRect(), other = b.GetWorldRect();
        return own.Left < other.Right && other.Left < own.Right && own.Bottom < other.Top && other.Bottom < own.Top;
    }
}
