using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A component that is drawn in screen space, on top of the world, such as a UI canvas.</summary>
public interface IScreenLayer
{
    SortingLayer SortingLayer { get; }

    /// <summary>
    /// Drawing order within the sorting layer. Higher values are drawn on top. If two layers have the same value, the most recently enabled
    /// one is on top.
    /// </summary>
    int SortingOrder { get; }

    /// <summary>
    /// Draws the layer in <see cref="Screen"/> pixels, with the origin at the top left and y pointing down. The canvas may already be
    /// scaled, so apply transforms on top of its current matrix instead of replacing it.
    /// </summary>
    void Draw(SKCanvas canvas);
}
