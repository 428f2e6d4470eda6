using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A burst that hurts and throws about what is near, the less the further away it is.</summary>
public static class BombExplosion
{
    /// <summary>In the middle of it.</summary>
    private const float Force = 1100;

    private const float BurstTime = 0.35f, LifeTime = 1.5f;

    /// <param name="damage">In the middle; at the rim 1 is left.</param>
    /// <param name="radius">How far it reaches.</param>
    /// <param name="center">Where it bursts.</param>
    public static void Explode(float damage, float radius, Vector2 center)
    {
        Show(center, radius);
        foreach (var near in Stage.Current.Physics.OverlapCircle(center, radius, GameLayers.ExplHitBoxBirdObstacleMask))
        {
            float away = (Vector2.Distance(center, near.ClosestPoint(center)) / radius).Saturate();
            var way = (near.Transform.Position.XY() - center) * new Vector2(1, 0.5f);
            if (way != default) way = Vector2.Normalize(way);
            GameUtils.GetDamageTarget(near)?.TakeHit(
                new Damage(float.Lerp(damage, 1, away)), new(center, way, Force * (1 - away), DamageKind.Explosion), null, null);
        }
    }

    /// <summary>It does nothing to anybody.</summary>
    public static void Show(Vector2 center, float radius) => VisitorView.Show(
        center.To_XYz(0), LifeTime, (paper, part) => Impact.Burst(paper, default, radius * Style.Unit, part * LifeTime / BurstTime, PlayTerms.Breeze), order: 1);
}
