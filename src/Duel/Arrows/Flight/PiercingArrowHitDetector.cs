using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>For arrows that fly through some things and are stopped by others.</summary>
/// <param name="root">The arrow's middle.</param>
/// <param name="tip">Of the arrow.</param>
/// <param name="tail">Of the arrow.</param>
/// <param name="passes">Asked once for each thing in its way, whether it flies through it.</param>
public sealed class PiercingArrowHitDetector(Transform root, Transform tip, Transform tail, Func<Hit, bool> passes) : ArrowHitDetector(root, tip, tail)
{
    private readonly Hit[] inTheWay = new Hit[16];

    protected override int RearMask => GameLayers.HitBoxShieldHatMask;

    protected override bool TestTip(Vector2 from, Vector2 to, out Hit met)
    {
        int count = Stage.Current.Physics.LineCastAll(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldMask, inTheWay);
        met = Swallowed.Find(hit => !passes(hit));
        for (int i = 0; i < count && met.Collider is null; i++)
            if (!passes(inTheWay[i])) met = inTheWay[i];
        Array.Clear(inTheWay);
        return met.Collider is not null;
    }
}
