using System.Numerics;

namespace Kelthorn.Level;

/// <summary>An obstacle that flies.</summary>
public interface IFly
{
    Vector2 GetPosition2D();

    /// <summary>Out of the picture.</summary>
    void Away();

    void Back();

    /// <summary>To where it began.</summary>
    void ResetPosition();

    /// <summary>Makes it give way.</summary>
    void Push(Vector2 offset);
}
