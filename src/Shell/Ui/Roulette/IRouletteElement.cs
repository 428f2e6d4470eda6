namespace Kelthorn.Ui;

/// <summary>Stands in a <see cref="UIRoulette"/>, and can change its looks with its place there.</summary>
public interface IRouletteElement
{
    /// <param name="offset">From the middle, counted in elements; to the right above 0.</param>
    void SetOffset(float offset);

    void BeginDrag() { }

    void EndDrag() { }
}
