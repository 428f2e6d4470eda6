using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Shakes the camera when an arrow hits something. The shake is half as strong for weak targets, such as flies.</summary>
/// <param name="duration">Duration of the shake, in seconds.</param>
/// <param name="amount">Amplitude of the shake, in world units.</param>
public sealed class ShakeOnHit(float duration, float amount) : Script, IArrowHitListener
{
    public void OnHit(HitInfo info, IDamageReceiver receiver) =>
        RoundCamera.I.Shake.Shake(duration, info.Type == HitSurfaceType.Weak ? amount / 2 : amount);
}
