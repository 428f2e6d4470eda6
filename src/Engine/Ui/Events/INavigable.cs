using System.Numerics;

namespace Kelthorn.Engine;

public interface INavigable
{
    /// <summary>A direction was pressed while this was selected: one of the four, of length 1.</summary>
    void OnMove(Vector2 direction);
}
