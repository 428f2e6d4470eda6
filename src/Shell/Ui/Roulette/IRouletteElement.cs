using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Implemented by elements of a <see cref="UIRoulette"/> (carousel) whose appearance depends on their position in the row.
/// </summary>
public interface IRouletteElement
{
    /// <summary>The visible part of the element, which reacts to clicks. It can be offset from the element's position in the row.</summary>
    RectTransform Card { get; }

    /// <summary>Called whenever the row has moved, to update the element's appearance.</summary>
    /// <param name="offset">Signed distance from the centre, in elements. Positive values are to the right.</param>
    void SetOffset(float offset);

    void BeginDrag() { }

    void EndDrag() { }
}
