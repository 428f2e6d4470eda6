using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A component that lies flat on the screen over the world, as a canvas of the user interface does.</summary>
public interface IScreenLayer
{
    SortingLayer SortingLayer { get; }

    /// <summary>Within its sorting layer; higher ones lie on top, and of equal ones the younger.</summary>
    int SortingOrder { get; }

    /// <summary>Draws in pixels of the <see cref="Screen"/> from the upper left corner, y down. The canvas may carry a scale already: concatenate, never set its matrix.</summary>
    void Draw(SKCanvas canvas);
}
