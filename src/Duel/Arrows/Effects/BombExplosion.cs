using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>An explosion that damages and pushes everything nearby. Both effects decrease with distance.</summary>
public static class BombExplosion
{
    /// <summary>Push force at the centre of the explosion.</summary>
    private const float Force = 1100;

    /// <summary>How long the fire is visible, in seconds.</summary>
    private const float BurstTime = 0.35f;

    /// <summary>How long the whole explosion is visible, including the smoke, in seconds.</summary>
    private const float LifeTime = 1.5f;

    /// <summary>How far the wave spreads, as a multiple of the explosion's radius.</summary>
    private const float WaveRange = 2;

    /// <summary>Shows an explosion, and damages and pushes everything within its radius.</summary>
    /// <param name="damage">Damage at the centre. Decreases linearly to 1 at the edge.</param>
    /// <param name="radius">Radius, in world units.</param>
    /// <param name="center">Centre of the explosion.</param>
    public static void Explode(float damage, float radius, Vector2 center)
    {
        Show(center, radius);
        foreach (var collider in Stage.Current.Physics.OverlapCircle(center, radius, GameLayers.ExplHitBoxBirdObstacleMask))
        {
            float distance = (Vector2.Distance(center, collider.ClosestPoint(center)) / radius).Saturate(); // 1 is the edge
            var direction = (collider.Transform.Position.XY() - center) * new Vector2(1, 0.5f);
            if (direction != default) direction = Vector2.Normalize(direction);
            GameUtils.GetDamageTarget(collider)?.TakeHit(
                new Damage(float.Lerp(damage, 1, distance)), new(center, direction, Force * (1 - distance), DamageKind.Explosion), null, null);
        }
    }

    /// <summary>Shows an explosion without applying any damage.</summary>
    public static void Show(Vector2 center, float radius)
    {
        ExplosionHotwave.Show(center, radius * WaveRange);
        TimedDrawing.Show(
            center.To_XYz(0),
            LifeTime,
            (paper, progress) => Impact.Burst(paper, default, radius * Style.WorldUnit, progress * LifeTime / BurstTime, PlayTerms.NormalizedWind),
            order: 1);
    }
}
