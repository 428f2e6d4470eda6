using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Implemented by elements of a <see cref="UIRoulette"/> that change their appearance with their position in the row.</summary>
public interface IRouletteElement
{
    /// <summary>The visible part of the element, which reacts to clicks. It can be offset from the element's position in the row.</summary>
    RectTransform Card { get; }

    /// <summary>Called whenever the row has moved.</summary>
    /// <param name="offset">Distance from the centre, in elements. Positive values are to the right.</param>
    void SetOffset(float offset);

    void BeginDrag() { }

    void EndDrag() { }
}
