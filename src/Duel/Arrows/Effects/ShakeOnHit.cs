using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>On an arrow that lands with such force that the picture trembles; with half of it where it meets something soft.</summary>
/// <param name="duration">Seconds.</param>
/// <param name="amount">Units of the world.</param>
public sealed class ShakeOnHit(float duration, float amount) : Script, IArrowHitListener
{
    public void OnHit(HitInfo info, IDamageReceiver receiver) => RoundCamera.I.Shake.Shake(duration, info.Type == HitSurfaceType.Weak ? amount / 2 : amount);
}
