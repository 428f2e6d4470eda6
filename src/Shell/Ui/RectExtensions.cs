using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Ui;

public static class RectExtensions
{
    /// <summary>
    /// Sets a rectangle's size and the position of its top left corner. The position is measured from the parent's top left corner, with y
    /// pointing down.
    /// </summary>
    public static RectTransform Place(this RectTransform rect, float x, float y, float width, float height)
    {
        rect.Pivot = new(0, 1);
        rect.Anchor(0, 1).AnchoredPosition = new(x, -y);
        rect.SizeDelta = new(width, height);
        return rect;
    }

    /// <summary>Sets a rectangle's position and size to an area measured from the parent's top left corner, with y pointing down.</summary>
    public static RectTransform Place(this RectTransform rect, SKRect area) => rect.Place(area.Left, area.Top, area.Width, area.Height);
}
