using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// One of the two beams of a laser arrow's strike. Each beam damages at most one archer, and every other target at most once.
/// </summary>
/// <param name="laser">Laser settings, including the minimum and maximum push force.</param>
/// <param name="damage">Damage to birds and obstacles.</param>
/// <param name="archerDamage">Damage to archers and shields.</param>
/// <param name="meetingX">X coordinate at which the two beams meet, in world space.</param>
/// <param name="direction">Direction in which the beam moves: 1 for right, -1 for left.</param>
/// <param name="random">Random number generator for the push force.</param>
internal sealed class Ray(Laser laser, float damage, float archerDamage, float meetingX, int direction, Random random)
{
    /// <summary>Width of the beam's hit area, in world units.</summary>
    private const float Width = 0.1f;

    /// <summary>How far the beam's hit area extends below the ground surface, in world units.</summary>
    private const float Depth = 1;

    /// <summary>Duration of the flash shown on a hit, in seconds.</summary>
    private const float FlashTime = 0.3f;

    /// <summary>Radius of the flash shown on a hit, in canvas units.</summary>
    private const float FlashRadius = 90;

    private static readonly int targetMask = new BitMask(GameLayers.HitBox, GameLayers.BirdAndRT, GameLayers.Obstacle);

    /// <summary>Colliders that this beam has already hit. They aren't hit again.</summary>
    private readonly HashSet<Collider> touchedColliders = [];

    /// <summary>X coordinate of the beam during the most recent <see cref="Scan"/>, or NaN before the first one.</summary>
    private float lastScanX = float.NaN;

    /// <summary>Y coordinate of the beam's upper end, in world space.</summary>
    private float topY;

    /// <summary>Lower end of the beam in world space, either on the ground or on an archer in the beam's path.</summary>
    public Vector2 EndPoint { get; private set; }

    /// <summary>Point where the beam would reach the ground if no archer were in its path, in world space.</summary>
    public Vector2 GroundPoint { get; private set; }

    public bool HasHitArcher { get; private set; }

    /// <summary>Moves the beam and updates <see cref="EndPoint"/> and <see cref="GroundPoint"/>.</summary>
    /// <param name="top">Upper end of the beam, in world space.</param>
    public void MoveTo(Vector2 top)
    {
        topY = top.Y;
        GroundPoint = Cast(1 << GameLayers.Geometry);
        EndPoint = Cast(GameLayers.HitBoxGeometryMask);

        Vector2 Cast(int layers)
        {
            var bottom = top with { Y = RoundCamera.I.PlayRect.Bottom };
            return Stage.Current.Physics.LineCast(top, bottom, layers, out var hit) ? hit.Point : bottom;
        }
    }

    /// <summary>Damages everything that the beam has swept over since the previous call.</summary>
    /// <param name="withShields">Whether to hit shields as well. Shields are hit before all other targets.</param>
    public void Scan(bool withShields)
    {
        float x = GroundPoint.X;
        float from = float.IsNaN(lastScanX) ? x : lastScanX;
        float bottom = GroundPoint.Y - Depth;
        lastScanX = x;

        var size = new Vector2(MathF.Abs(x - from) + Width, topY - bottom);
        var center = new Vector2((x + from) / 2, bottom + size.Y / 2);
        if (withShields) TouchAll(1 << GameLayers.Shield);
        TouchAll(targetMask);

        void TouchAll(int layers)
        {
            foreach (var collider in Stage.Current.Physics.OverlapBox(center, size, 0, layers))
            {
                if (GameUtils.GetDamageTarget(collider) is { Surface: not HitSurfaceType.Soft } target && touchedColliders.Add(collider))
                    Touch(collider, target);
            }
        }
    }

    private void Touch(Collider collider, IDamageReceiver target)
    {
        var at = collider.ClosestPoint(GroundPoint with { Y = topY });
        int layer = collider.Object.Layer;

        if (layer == GameLayers.Shield || (layer == GameLayers.HitBox && !HasHitArcher))
        {
            TimedDrawing.Show(at.To_XYz(0), FlashTime, static (paper, part) => Impact.Flash(paper, default, FlashRadius, part), order: 2);
            target.TakeHit(new Damage(archerDamage), new(at, default, 0, DamageKind.Laser), null, null);
            if (layer != GameLayers.HitBox) return;

            HasHitArcher = true;
            RoundCamera.I.Behavior.IsLocked = true;         // keeps the archer in view, whatever else is hit
        }
        else if (layer != GameLayers.HitBox)
        {
            float force = MathF.Abs(meetingX - at.X) * float.Lerp(laser.MinPushForce, laser.MaxPushForce, random.NextSingle());
            target.TakeHit(new Damage(damage), new(at, new Vector2(direction, 0), force, DamageKind.Laser), null, null);
        }
    }
}
