using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Goes through archer and shield, and flies on.</summary>
public sealed class SwordArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : DefaultArrowhead(arrow, ArrowheadType.Sword, bowDamage, numbers)
{
    public override ArrowHitDetector CreateDetector(Transform root, Transform tip, Transform tail) => new MultiHitArrowHitDetector(root, tip, tail);

    public override bool CutsThrough(Hit contact) => contact.IsLayer(GameLayers.HitBox) || contact.IsLayer(GameLayers.Shield);

    public override float GetShieldLoss(float damage) => 1;

    public override bool IsFeltThroughShield(PostEffect? effect) => false;
}
