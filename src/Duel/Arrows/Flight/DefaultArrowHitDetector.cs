using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Hit detector for arrows that don't pass through targets, and for small projectiles.</summary>
public sealed class DefaultArrowHitDetector(Transform root, Transform tip, Transform tail) : ArrowHitDetector(root, tip, tail)
{
    protected override bool TestTip(Vector2 from, Vector2 to, out Hit contact)
    {
        contact = OverlappingHits.FirstOrDefault();
        return contact.Collider is not null || Stage.Current.Physics.LineCast(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldMask, out contact);
    }
}
