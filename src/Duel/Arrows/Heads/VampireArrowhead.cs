using Kelthorn.App;
using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>Remembers whether a shield has held it off.</summary>
public sealed class VampireArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : DefaultArrowhead(arrow, ArrowheadType.Vampire, bowDamage, numbers)
{
    /// <summary>A shield has stopped the arrow of this shot.</summary>
    public static bool HasHitShield { get; private set; }

    public override void OnLaunch() => HasHitShield = false;

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        HasHitShield |= info.Layer == GameLayers.Shield;
        return base.OnHit(info, receiver);
    }
}
