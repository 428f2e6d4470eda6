using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>A component on an arrow that is notified of the arrow's hits.</summary>
public interface IArrowHitListener
{
    void OnHit(HitInfo info, IDamageReceiver receiver);
}
