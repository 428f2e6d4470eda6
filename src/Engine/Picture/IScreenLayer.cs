using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A component that is drawn flat on the screen, over the world, such as a UI canvas.</summary>
public interface IScreenLayer
{
    SortingLayer SortingLayer { get; }

    /// <summary>
    /// Drawing order within the sorting layer. Higher values are drawn on top. Among equal values, the layer that was enabled last is on
    /// top.
    /// </summary>
    int SortingOrder { get; }

    /// <summary>
    /// Draws the layer in pixels of the <see cref="Screen"/>, from the top left corner, with y pointing down. The canvas may already be
    /// scaled, so only add to its matrix and never replace it.
    /// </summary>
    void Draw(SKCanvas canvas);
}
