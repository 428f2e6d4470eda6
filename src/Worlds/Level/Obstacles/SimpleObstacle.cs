using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>An indestructible obstacle. Hits only have a visual effect.</summary>
public sealed class SimpleObstacle : BaseObstacle
{
    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        Get<VisualReactor>()?.React(data.Source);
        return damage.Base;
    }
}
