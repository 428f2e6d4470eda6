using System.Numerics;

namespace Kelthorn.Engine;

public interface INavigable
{
    /// <summary>Called when the player presses a direction on the keyboard or gamepad while this object is selected.</summary>
    /// <param name="direction">Unit vector that points left, right, up or down.</param>
    void OnMove(Vector2 direction);
}
