using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A component that is drawn flat on the screen, over the world, such as a UI canvas.</summary>
public interface IScreenLayer
{
    SortingLayer SortingLayer { get; }

    /// <summary>
    /// Drawing order within the sorting layer. Higher values are drawn on top. If two layers have the same value, the one that was enabled
    /// last is on top.
    /// </summary>
    int SortingOrder { get; }

    /// <summary>
    /// Draws the layer. Units are pixels of the <see cref="Screen"/>, from the top left corner, with y pointing down. The canvas may
    /// already be scaled, so add to its matrix rather than replacing it.
    /// </summary>
    void Draw(SKCanvas canvas);
}
