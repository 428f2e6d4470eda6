using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the sword arrow: cuts through archers, shields and obstacles that it breaks. Each shot damages at most one archer and one
/// shield.
/// </summary>
public sealed class SwordArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : Arrowhead(arrow)
{
    private const float CutTime = 0.3f;

    private readonly float damage = BaseDamage(parameters, bowDamage);
    private bool hasHitBody, hasHitShield;

    public override ArrowheadType Type => ArrowheadType.Sword;

    public override bool CutsThrough(Hit contact) => contact.IsLayer(GameLayers.HitBox) || contact.IsLayer(GameLayers.Shield)
        || DestroyableObstacle.HasBroken(contact);

    public override float GetShieldLoss(float damage) => 1;

    public override bool IsFeltThroughShield(PostEffect? effect) => false;

    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        bool isShield = info.Layer == GameLayers.Shield;
        if ((info.IsHitBox && hasHitBody) || (isShield && hasHitShield)) return 0;

        hasHitBody |= info.IsHitBox;
        hasHitShield |= isShield;
        ShowHit(info, "SwordArrowHit");
        if (!info.IsLevel && info.Type == HitSurfaceType.Resistant) ShowCut(info);
        return receiver.TakeHit(new Damage(damage), CreateDamageData(info, DamageKind.Sword), Arrow, null);
    }

    private static void ShowCut(HitInfo info) =>
        TimedDrawing.Show(info.Point, CutTime, (paper, progress) => Impact.Slash(paper, default, new(info.Dir.X, -info.Dir.Y), progress), order: 1);
}
