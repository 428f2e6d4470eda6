using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Hit detector for most arrows, and for small projectiles.</summary>
public sealed class DefaultArrowHitDetector(Transform root, Transform tip, Transform tail) : ArrowHitDetector(root, tip, tail)
{
    protected override bool TestTip(Vector2 from, Vector2 to, out Hit contact)
    {
        Hit[] all = [.. OverlappingHits, .. Stage.Current.Physics.LineCastAll(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldMask)];
        contact = all.FirstOrDefault();
        ExtraContacts = all.Length > 1 ? all[1..] : [];
        return all.Length > 0;
    }
}
