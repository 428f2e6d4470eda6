using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Lets one arrow at a time in, jolts it to and fro as long as it is inside, and once more as it leaves.</summary>
public sealed class SwarmOfFlies : BaseFly
{
    /// <summary>In canvas units.</summary>
    private const float Radius = 88;

    /// <summary>Degrees by which a jolt turns an arrow, to either side.</summary>
    private const float MinShakeAngle = 3, MaxShakeAngle = 9;

    /// <summary>Seconds from jolt to jolt.</summary>
    private const float ShakeInterval = 0.08f;

    private const float SpeedKept = 0.9f;

    private float[]? shakeAngles;
    private ArrowController? heldArrow;
    private float nextShake;
    private int shakeCount;
    private bool isInside;

    public override bool StopsArrow => false;

    public override HitSurfaceType Surface => HitSurfaceType.Soft;

    public override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>Degrees of each jolt, the same in both players' games. Not from its own row of numbers, of which it has used up some by hovering.</summary>
    private float[] ShakeAngles => shakeAngles ??= Draw(RoundController.I.CreateRandom(Id));

    public static SceneObject Build(Transform? parent)
    {
        var swarm = new SceneObject(nameof(SwarmOfFlies), parent) { Layer = GameLayers.Obstacle };
        swarm.Add(new CircleCollider { Radius = Radius / Style.Unit, IsTrigger = true });
        swarm.Add(new View { Swarm = swarm.Add<SwarmOfFlies>() });
        return swarm;
    }

    public override byte[] GetStartData() => ShakeAngles.ToBytes();

    public override void SetStartData(byte[]? data)
    {
        if (data?.FromBytes<float[]>() is { Length: 10 } word && Array.TrueForAll(word, static angle => MathF.Abs(angle) <= MaxShakeAngle)) shakeAngles = word;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        (heldArrow, isInside) = (arrow, false);
        return damage.Base;
    }

    protected override void OnFixedStep()
    {
        if (!heldArrow.IsAlive()) heldArrow = null;
        // It stays where it is meanwhile, or it would fly along with a slow one.
        if (heldArrow is null) base.OnFixedStep();
        else Hold(heldArrow);
    }

    private void Hold(ArrowController arrow)
    {
        bool isNear = Vector2.Distance(arrow.GetPosition2D(), GetPosition2D()) < Radius / Style.Unit;
        float now = ShotTimerController.I.FixedElapsed;
        if (isInside && !isNear)
        {
            Shake(arrow);
            heldArrow = null;
        }
        else if (isNear && (!isInside || now > nextShake - Time.FixedDelta / 2))
        {
            if (isInside) Shake(arrow);
            (isInside, nextShake) = (true, now + ShakeInterval);
        }
    }

    private void Shake(ArrowController arrow)
    {
        var way = arrow.Transform.Right;
        float turn = ShakeAngles[++shakeCount % ShakeAngles.Length].ToRadians();
        arrow.Relaunch(MathF.Atan2(way.Y, way.X) + turn, arrow.GetLaunchSpeed() * SpeedKept);
    }

    private static float[] Draw(Random random)
    {
        var angles = new float[10];
        for (int i = 0; i < angles.Length; i++) angles[i] = (random.Next(2) * 2 - 1) * float.Lerp(MinShakeAngle, MaxShakeAngle, random.NextSingle());
        return angles;
    }

    /// <summary>While an arrow is inside, others pass unheeded.</summary>
    private sealed class Relay(SwarmOfFlies swarm) : IObstacleDamageReceiver
    {
        private readonly DamageRelay relay = new(swarm);

        public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) =>
            swarm.heldArrow.IsAlive() ? 0 : relay.TakeDamage(damage, data, arrow, effect);

        public void OnArrowHit(ArrowController arrow) { }
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>How much faster they whirl round an arrow.</summary>
        private const float Excitement = 3;

        private float time;

        public required SwarmOfFlies Swarm { get; init; }

        protected override void OnFrame() => time += Time.Delta * (Swarm.heldArrow is null ? 1 : Excitement);

        protected override void Draw(Paper paper) => Flies.Swarm(paper, default, Radius, time);
    }
}
