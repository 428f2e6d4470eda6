using System.Numerics;

namespace Kelthorn.Level;

/// <summary>An obstacle in the form of a fly or a swarm of flies. It can be made to dodge or to leave for a while.</summary>
public interface IFly
{
    Vector2 GetPosition2D();

    /// <summary>Makes the fly leave until <see cref="Back"/> is called.</summary>
    void Away();

    /// <summary>Brings the fly back after <see cref="Away"/>.</summary>
    void Back();

    /// <summary>Puts the fly back at its start position immediately.</summary>
    void ResetPosition();

    /// <summary>Makes the fly dodge by an offset in world units and then return.</summary>
    void Push(Vector2 offset);
}
