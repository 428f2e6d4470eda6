using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Stands in a <see cref="UIRoulette"/>, and can change its looks with its place there.</summary>
public interface IRouletteElement
{
    /// <summary>What the player sees of it, which need not stand where its place in the row is.</summary>
    RectTransform Card { get; }

    /// <param name="offset">From the middle, counted in elements; to the right above 0.</param>
    void SetOffset(float offset);

    void BeginDrag() { }

    void EndDrag() { }
}
