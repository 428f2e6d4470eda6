using System.Numerics;

namespace Kelthorn.Level;

/// <summary>A flying obstacle that can be pushed aside or sent away.</summary>
public interface IFly
{
    Vector2 GetPosition2D();

    /// <summary>Makes the fly leave until <see cref="Back"/> is called.</summary>
    void Away();

    /// <summary>Brings the fly back after <see cref="Away"/>.</summary>
    void Back();

    /// <summary>Puts the fly back at its start position immediately.</summary>
    void ResetPosition();

    /// <summary>Makes the fly dodge by an offset and then return.</summary>
    void Push(Vector2 offset);
}
