using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>A component on an arrow that has to know of its hits.</summary>
public interface IArrowHitListener
{
    void OnHit(HitInfo info, IDamageReceiver receiver);
}
