using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>An object that an arrow can skewer and carry along, such as a fly.</summary>
public interface IPenetrable
{
    /// <summary>Called when the arrow that carries this object gets stuck in something.</summary>
    void OnPenetrated(Hit hit);

    /// <summary>
    /// Called instead of <see cref="OnPenetrated"/> for hits detected by the opponent's client, which only reports the target and position.
    /// </summary>
    void ApplyPenetration(Transform target, Vector2 point);
}
