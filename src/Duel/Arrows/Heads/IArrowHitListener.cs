using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>A component on an arrow that is notified when the arrow hits something.</summary>
public interface IArrowHitListener
{
    void OnHit(HitInfo info, IDamageReceiver receiver);
}
