using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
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
    protected override int RearMask => GameLayers.HitBoxShieldHatMask;

    protected override bool TestTip(Vector2 from, Vector2 to, out Hit contact)
    {
        var contacts = new List<Hit>();
        foreach (var hit in (Hit[])[.. OverlappingHits, .. Stage.Current.Physics.LineCastAll(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldMask)])
        {
            if (passesThrough(hit)) continue;
            contacts.Add(hit);
            bool isSoft = hit.Collider!.Get<IDamageReceiver>() is { Surface: HitSurfaceType.Soft };
            if (!isSoft) break;                             // the arrow ends here, so it can't fly through anything behind
        }
        contact = contacts.FirstOrDefault();
        ExtraContacts = contacts.Count > 1 ? contacts[1..] : [];
        return contacts.Count > 0;
    }
}
