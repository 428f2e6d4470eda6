using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>A hovering drone that looks like an eye with two rotors. The third hit destroys it.</summary>
public sealed class DroneObstacle : DestroyableObstacle
{
    public const string Template = "Prefabs/Obstacles/Objects/Drone";

    /// <summary>Distance from the centre to a rotor, in canvas units.</summary>
    private const float Size = 60;

    private const int Hits = 3;

    /// <summary>Outline of the body and the rotors, in multiples of <see cref="Size"/>. y points up.</summary>
    private static readonly Vector2[] outline =
    [
        new(-1.2f, 0.8f), new(1.2f, 0.8f), new(1.1f, 0.5f), new(0.62f, -0.3f), new(0.3f, -0.62f), new(-0.3f, -0.62f), new(-0.62f, -0.3f),
        new(-1.1f, 0.5f),
    ];

    public override HitTargetType? TargetType => HitTargetType.Drone;

    public static SceneObject Build(Transform? parent)
    {
        var drone = new SceneObject("Drone", parent) { Layer = GameLayers.Obstacle };
        drone.Add(new PolygonCollider { Points = [.. outline.Select(static point => point * Size / Style.WorldUnit)] });
        drone.Add(new ObstacleDestroyLogic { MinHealth = Hits, MaxHealth = Hits });
        drone.Add<VisualReactor>();
        drone.Add<DroneObstacle>();
        drone.Add<View>();
        return drone;
    }

    protected override void OnDamaged()
    {
        ShowHit(PoolController.I.DroneDamage);
        Get<View>()!.Shudder();
    }

    protected override void OnBroken()
    {
        ShowHit(PoolController.I.DroneDestroy);
        ExplosionHotwave.Show(Transform.Position.XY());
        base.OnBroken();
    }

    private void ShowHit(Morvek.Common.Pool.ObjectPool<VisualParticle> particles)
    {
        SoundManager.PlaySound("DroneHit", Transform.Position);
        VisualParticle.Spawn(particles, Transform.Position);
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>Tilt at a horizontal speed of one world unit per second, in degrees.</summary>
        private const float LeanPerSpeed = 12;

        /// <summary>Maximum tilt caused by horizontal movement, in degrees.</summary>
        private const float MaxLean = 20;

        /// <summary>Smoothing rate of the tilt, per second. Higher values make the tilt follow the drone's speed more closely.</summary>
        private const float LeanRate = 5;

        /// <summary>Amplitude of the drone's bobbing, in canvas units.</summary>
        private const float BobHeight = 0.05f * Style.WorldUnit;

        /// <summary>Angular frequency of the bobbing, in radians per second.</summary>
        private const float BobRate = 3;

        private const float BlinkTime = 0.1f;
        private const float LookTime = 1;

        /// <summary>How long the drone shakes after a hit, in seconds.</summary>
        private const float ShudderTime = 0.5f;

        /// <summary>Initial amplitude of the shaking after a hit, in degrees. Decreases to 0 over <see cref="ShudderTime"/>.</summary>
        private const float ShudderAngle = 24;

        /// <summary>Angular frequency of the shaking, in radians per second.</summary>
        private const float ShudderRate = 34;

        /// <summary>Current tilt caused by horizontal movement, in degrees clockwise.</summary>
        private float lean;

        /// <summary>How far the eyelid is closed, from 0 (open) to 1 (closed).</summary>
        private float lid;

        private float lastHitTime = float.NegativeInfinity;
        private float previousX;

        /// <summary>Direction that the eye is turning towards. x is from -1 (left) to 1 (right), and y is always 0.</summary>
        private SKPoint targetLook;

        /// <summary>Current gaze direction of the eye. x is from -1 (left) to 1 (right), and y is always 0.</summary>
        private SKPoint currentLook;

        public void Shudder() => lastHitTime = Time.Now;

        protected override void OnStarted()
        {
            previousX = Transform.Position.X;
            StartRoutine(MoveEye());
        }

        protected override void OnFrame()
        {
            if (Time.Delta <= 0) return;
            float speed = (Transform.Position.X - previousX) / Time.Delta;
            float lerpFactor = (Time.Delta * LeanRate).Saturate();
            previousX = Transform.Position.X;
            lean = float.Lerp(lean, (speed * LeanPerSpeed).Clamp(-MaxLean, MaxLean), lerpFactor);
            currentLook = new(float.Lerp(currentLook.X, targetLook.X, 2 * lerpFactor), 0);
        }

        protected override void Draw(Paper paper)
        {
            float shudderProgress = (Time.Now - lastHitTime) / ShudderTime;
            float shudder = shudderProgress < 1 ? ShudderAngle * (1 - shudderProgress) * MathF.Sin(shudderProgress * ShudderTime * ShudderRate) : 0;
            float angle = lean + shudder;
            paper.Canvas.Translate(0, BobHeight * MathF.Sin(Time.WrappedNow * BobRate));
            Get<VisualReactor>()!.Draw(
                paper, static () => Shape.Join(Shape.Disc(default, 0.66f * Size), Shape.Box(-1.3f * Size, -0.8f * Size, 2.6f * Size, 0.3f * Size)),
                () => Look.Obstacles.Drone(paper, default, Size, Time.WrappedNow, angle, currentLook, lid));
        }

        /// <summary>Coroutine that makes the eye blink or glance to one side every few seconds.</summary>
        private IEnumerator MoveEye()
        {
            while (true)
            {
                yield return Wait.Seconds(Rnd.Random(4f, 7f));

                if (Rnd.Chance(0.5f))
                {
                    lid = 1;
                    yield return Wait.Seconds(BlinkTime);
                    lid = 0;
                }
                else
                {
                    targetLook = new(Rnd.Chance(0.5f) ? -1 : 1, 0);
                    yield return Wait.Seconds(LookTime);
                    targetLook = default;
                }
            }
        }
    }
}
