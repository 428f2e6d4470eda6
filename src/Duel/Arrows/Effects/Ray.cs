using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// One of the two beams that strike when a laser arrow hits something. It hits only one archer, and each other target once.
/// </summary>
/// <param name="laser">Laser settings with the minimum and maximum push force.</param>
/// <param name="damage">Damage to birds and obstacles.</param>
/// <param name="archerDamage">Damage to archers and shields.</param>
/// <param name="meetingX">X coordinate at which the two beams meet.</param>
/// <param name="direction">1 if the beam moves to the right, -1 if it moves to the left.</param>
/// <param name="random">Random number generator for the push force.</param>
internal sealed class Ray(Laser laser, float damage, float archerDamage, float meetingX, int direction, Random random)
{
    /// <summary>Width of the area in which the beam hits objects, in world units.</summary>
    private const float Width = 0.1f;

    /// <summary>How far the beam reaches into the ground, in world units.</summary>
    private const float Depth = 1;

    /// <summary>How long the flash of a hit is shown, in seconds.</summary>
    private const float FlashTime = 0.3f;

    /// <summary>Radius of the flash of a hit, in canvas units.</summary>
    private const float FlashRadius = 90;

    private static readonly int targetMask = new BitMask(GameLayers.HitBox, GameLayers.BirdAndRT, GameLayers.Obstacle);

    /// <summary>Colliders that this beam has already hit.</summary>
    private readonly HashSet<Collider> touchedColliders = [];

    /// <summary>X coordinate of the last scan, or NaN before the first scan.</summary>
    private float lastScanX = float.NaN;

    /// <summary>Y coordinate of the beam's upper end.</summary>
    private float topY;

    /// <summary>Lower end of the beam: a point on the ground, or on an archer in the way.</summary>
    public Vector2 EndPoint { get; private set; }

    /// <summary>Point on the ground below the beam.</summary>
    public Vector2 GroundPoint { get; private set; }

    public bool HasHitArcher { get; private set; }

    /// <summary>Moves the beam and finds its new lower end.</summary>
    /// <param name="top">Upper end of the beam.</param>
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

    /// <summary>Hits everything that the beam has passed since the last scan.</summary>
    /// <param name="withShields">Whether to hit shields as well. They are hit before everything else.</param>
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
            RoundCamera.I.Behavior.IsLocked = true;                 // keeps the archer in view, whatever else is hit
        }
        else if (layer != GameLayers.HitBox)
        {
            float force = MathF.Abs(meetingX - at.X) * float.Lerp(laser.MinPushForce, laser.MaxPushForce, random.NextSingle());
            target.TakeHit(new Damage(damage), new(at, new Vector2(direction, 0), force, DamageKind.Laser), null, null);
        }
    }
}
