using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Hit detector for arrows that fly through some targets and are stopped by others.</summary>
/// <param name="root">Centre of the arrow.</param>
/// <param name="tip">Tip of the arrow.</param>
/// <param name="tail">Rear end of the shaft.</param>
/// <param name="passesThrough">
/// Returns whether the arrow flies through a target. Called for each target in the arrow's path, up to the first one that stops the arrow.
/// </param>
public sealed class PiercingArrowHitDetector(Transform root, Transform tip, Transform tail, Func<Hit, bool> passesThrough) : ArrowHitDetector(root, tip, tail)
{
    private readonly Hit[] lineHits = new Hit[16];

    protected override int RearMask => GameLayers.HitBoxShieldHatMask;

    protected override bool TestTip(Vector2 from, Vector2 to, out Hit contact)
    {
        int count = Stage.Current.Physics.LineCastAll(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldMask, lineHits);
        contact = OverlappingHits.Find(hit => !passesThrough(hit));
        for (int i = 0; i < count && contact.Collider is null; i++)
            if (!passesThrough(lineHits[i])) contact = lineHits[i];
        Array.Clear(lineHits);
        return contact.Collider is not null;
    }
}
