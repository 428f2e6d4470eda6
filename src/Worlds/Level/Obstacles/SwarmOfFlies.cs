using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A swarm of flies that keeps deflecting an arrow as it flies through. Affects only one arrow at a time.</summary>
public sealed class SwarmOfFlies : BaseFly
{
    /// <summary>Radius of the swarm, in canvas units.</summary>
    private const float Radius = 88;

    /// <summary>Minimum angle of each deflection to either side, in degrees.</summary>
    private const float MinDeflectionAngle = 3;

    /// <summary>Maximum angle of each deflection to either side, in degrees.</summary>
    private const float MaxDeflectionAngle = 9;

    /// <summary>Number of pregenerated deflection angles. The swarm cycles through them.</summary>
    private const int AngleCount = 10;

    /// <summary>Time between deflections, in seconds.</summary>
    private const float DeflectionInterval = 0.08f;

    /// <summary>Each deflection relaunches the arrow at this fraction of its previous launch speed.</summary>
    private const float RemainingSpeedFraction = 0.9f;

    private float[]? deflectionAngles;

    /// <summary>The arrow that the swarm is currently deflecting, or null.</summary>
    private ArrowController? heldArrow;

    /// <summary>
    /// Centre of the swarm on the authoritative client when <see cref="heldArrow"/> hit it. On the opponent's client, the swarm may hover in
    /// a slightly different place.
    /// </summary>
    private Vector2 center;

    private float nextDeflectionTime;

    /// <summary>
    /// Number of the most recently used deflection angle. Starts at the arrow's ID, so that both clients use the same angles, even if an
    /// earlier arrow has been deflected more often on one of them.
    /// </summary>
    private int angleNumber;

    /// <summary>Whether <see cref="heldArrow"/> has already entered the swarm.</summary>
    private bool isInside;

    public override bool StopsArrow => false;

    public override HitSurfaceType Surface => HitSurfaceType.Soft;

    public override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>
    /// Pregenerated random deflection angles in degrees, the same on both clients. Generated with a separate random number generator,
    /// because hovering advances the swarm's own generator.
    /// </summary>
    private float[] DeflectionAngles => deflectionAngles ??= ChooseAngles(RoundController.I.CreateRandom(Id));

    public static SceneObject Build(Transform? parent)
    {
        var swarm = new SceneObject(nameof(SwarmOfFlies), parent) { Layer = GameLayers.Obstacle };
        swarm.Add(new CircleCollider { Radius = Radius / Style.WorldUnit, IsTrigger = true });
        swarm.Add(new View { Swarm = swarm.Add<SwarmOfFlies>() });
        return swarm;
    }

    public override byte[] GetStartData() => DeflectionAngles.ToBytes();

    public override void SetStartData(byte[]? data)
    {
        if (data?.FromBytes<float[]>() is not { Length: AngleCount } angles) return;
        if (Array.TrueForAll(angles, static angle => MathF.Abs(angle) <= MaxDeflectionAngle)) deflectionAngles = angles;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        heldArrow = arrow;
        center = (Vector2)data.HitPoint;
        isInside = false;
        if (arrow is not null) angleNumber = (int)arrow.Id;
        return damage.Base;
    }

    protected override void OnFixedStep()
    {
        if (!heldArrow.IsAlive()) heldArrow = null;
        // The swarm stays in place while it deflects an arrow. Otherwise it would fly along with a slow arrow.
        if (heldArrow is null) base.OnFixedStep();
        else UpdateHeldArrow(heldArrow);
    }

    /// <summary>Deflects an arrow at regular intervals until it has left the swarm.</summary>
    private void UpdateHeldArrow(ArrowController arrow)
    {
        bool isNear = Vector2.Distance(arrow.GetPosition2D(), center) < Radius / Style.WorldUnit;
        float now = ShotTimerController.I.FixedElapsed;

        if (isInside && !isNear)
        {
            Shake(arrow);
            heldArrow = null;
        }
        else if (isNear && (!isInside || now > nextDeflectionTime - Time.FixedDelta / 2))
        {
            if (isInside) Shake(arrow);
            isInside = true;
            nextDeflectionTime = now + DeflectionInterval;
        }
    }

    private void Shake(ArrowController arrow)
    {
        var direction = arrow.Transform.Right;
        float deflection = DeflectionAngles[++angleNumber % DeflectionAngles.Length].ToRadians();
        arrow.Relaunch(MathF.Atan2(direction.Y, direction.X) + deflection, arrow.GetLaunchSpeed() * RemainingSpeedFraction);
    }

    private static float[] ChooseAngles(Random random)
    {
        var angles = new float[AngleCount];
        for (int i = 0; i < angles.Length; i++)
        {
            int sign = random.Next(2) * 2 - 1;
            angles[i] = sign * float.Lerp(MinDeflectionAngle, MaxDeflectionAngle, random.NextSingle());
        }
        return angles;
    }

    /// <summary>Applies hits to the swarm, but ignores further arrows while it is deflecting one.</summary>
    private sealed class Relay(SwarmOfFlies swarm) : IObstacleDamageReceiver
    {
        private readonly DamageRelay relay = new(swarm);

        public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) =>
            swarm.heldArrow.IsAlive() ? 0 : relay.TakeDamage(damage, data with { HitPoint = swarm.GetPosition2D() }, arrow, effect);

        public void OnArrowHit(ArrowController arrow) { }
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>How many times faster the flies move while the swarm is deflecting an arrow.</summary>
        private const float ExcitedSpeedFactor = 3;

        private float time;

        public required SwarmOfFlies Swarm { get; init; }

        protected override void OnFrame() => time += Time.Delta * (Swarm.heldArrow is null ? 1 : ExcitedSpeedFactor);

        protected override void Draw(Paper paper) => Flies.Swarm(paper, default, Radius, time);
    }
}
