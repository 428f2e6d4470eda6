using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>For arrows that cut through several things at once.</summary>
public sealed class MultiHitArrowHitDetector(Transform root, Transform tip, Transform tail) : ArrowHitDetector(root, tip, tail)
{
    protected override bool TestTip(Vector2 from, Vector2 to, out Hit met)
    {
        Hit[] all = [.. Swallowed, .. Stage.Current.Physics.LineCastAll(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldMask)];
        met = all.FirstOrDefault();
        ExtraContacts = all.Length > 1 ? all[1..] : [];
        return all.Length > 0;
    }
}
