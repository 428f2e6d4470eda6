using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>One of the two beams of a <see cref="RayController"/>. Each thing and each archer feels it once.</summary>
/// <param name="laser">How hard it pushes.</param>
/// <param name="damage">To things.</param>
/// <param name="archerDamage">To archers and shields.</param>
/// <param name="meeting">Where the beams meet.</param>
/// <param name="way">1 if it moves to the right, -1 to the left.</param>
/// <param name="random">For the pushes.</param>
internal sealed class Ray(Laser laser, float damage, float archerDamage, float meeting, int way, Random random)
{
    /// <summary>Of what it meets on its way down: so wide it is, and so far it reaches into the ground.</summary>
    private const float Width = 0.1f, Depth = 1;

    private const float FlashTime = 0.3f, FlashSize = 90;

    private static readonly int mask = new BitMask(GameLayers.HitBox, GameLayers.BirdAndRT, GameLayers.Obstacle);

    private readonly HashSet<Collider> touched = [];
    private float scannedTo = float.NaN, ceiling;

    /// <summary>Where it ends: on the ground, or on whoever stands in it.</summary>
    public Vector2 Foot { get; private set; }

    public Vector2 Ground { get; private set; }

    public bool HasHitArcher { get; private set; }

    /// <param name="top">Where it comes from.</param>
    public void MoveTo(Vector2 top)
    {
        ceiling = top.Y;
        Ground = Cast(1 << GameLayers.Geometry);
        Foot = Cast(GameLayers.HitBoxGeometryMask);

        Vector2 Cast(int layers)
        {
            var bottom = top with { Y = RoundCamera.I.PlayRect.Bottom };
            return Stage.Current.Physics.LineCast(top, bottom, layers, out var hit) ? hit.Point : bottom;
        }
    }

    /// <summary>Hurts what is between the places where it was and where it is.</summary>
    /// <param name="withShields">Shields too, and these first.</param>
    public void Scan(bool withShields)
    {
        float x = Ground.X, from = float.IsNaN(scannedTo) ? x : scannedTo, bottom = Ground.Y - Depth;
        scannedTo = x;
        var column = new Vector2(MathF.Abs(x - from) + Width, ceiling - bottom);
        var middle = new Vector2((x + from) / 2, bottom + column.Y / 2);
        if (withShields) TouchAll(1 << GameLayers.Shield);
        TouchAll(mask);

        void TouchAll(int layers)
        {
            foreach (var it in Stage.Current.Physics.OverlapBox(middle, column, 0, layers))
                if (GameUtils.GetDamageTarget(it) is { Surface: not HitSurfaceType.Soft } target && touched.Add(it)) Touch(it, target);
        }
    }

    private void Touch(Collider it, IDamageReceiver target)
    {
        var at = it.ClosestPoint(Ground with { Y = ceiling });
        int layer = it.Object.Layer;
        if (layer == GameLayers.Shield || (layer == GameLayers.HitBox && !HasHitArcher))
        {
            VisitorView.Show(at.To_XYz(0), FlashTime, static (paper, part) => Impact.Flash(paper, default, FlashSize, part), order: 2);
            target.TakeHit(new Damage(archerDamage), new(at, default, 0, DamageKind.Laser), null, null);
            if (layer != GameLayers.HitBox) return;
            HasHitArcher = true;
            RoundCamera.I.Behavior.IsLocked = true;                 // one looks at him, whatever else is hit
        }
        else if (layer != GameLayers.HitBox)
        {
            float force = MathF.Abs(meeting - at.X) * float.Lerp(laser.MinPushForce, laser.MaxPushForce, random.NextSingle());
            target.TakeHit(new Damage(damage), new(at, new Vector2(way, 0), force, DamageKind.Laser), null, null);
        }
    }
}
