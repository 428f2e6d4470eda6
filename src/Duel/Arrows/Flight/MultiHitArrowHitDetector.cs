using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Hit detector for arrows that can cut through several targets in one fixed step.</summary>
public sealed class MultiHitArrowHitDetector(Transform root, Transform tip, Transform tail) : ArrowHitDetector(root, tip, tail)
{
    protected override bool TestTip(Vector2 from, Vector2 to, out Hit contact)
    {
        Hit[] all = [.. OverlappingHits, .. Stage.Current.Physics.LineCastAll(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldMask)];
        contact = all.FirstOrDefault();
        ExtraContacts = all.Length > 1 ? all[1..] : [];
        return all.Length > 0;
    }
}
