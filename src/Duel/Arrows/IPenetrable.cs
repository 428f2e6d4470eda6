using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Something that an arrow skewers and takes along.</summary>
public interface IPenetrable
{
    /// <summary>The arrow that carries it has landed.</summary>
    void OnPenetrated(Hit hit);

    /// <summary>The arrow that carries it has landed in something of which only the place is known.</summary>
    void ApplyPenetration(Transform target, Vector2 point);
}
