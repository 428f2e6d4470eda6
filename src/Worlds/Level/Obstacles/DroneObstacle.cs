using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>An eye with two rotors that hovers in the way. The third hit is its end.</summary>
public sealed class DroneObstacle : DestroyableObstacle
{
    public const string Template = "Prefabs/Obstacles/Objects/Drone";

    /// <summary>In canvas units, from its middle to the end of a rotor.</summary>
    private const float Size = 60;

    private const int Hits = 3;

    /// <summary>Round body and rotors, in the measure of <see cref="Size"/>.</summary>
    private static readonly Vector2[] outline = [new(-1.2f, 0.8f), new(1.2f, 0.8f), new(1.1f, 0.5f), new(0.62f, -0.3f), new(0.3f, -0.62f), new(-0.3f, -0.62f), new(-0.62f, -0.3f), new(-1.1f, 0.5f)];

    public override HitTargetType? TargetType => HitTargetType.Drone;

    public static SceneObject Build(Transform? parent)
    {
        var drone = new SceneObject("Drone", parent) { Layer = GameLayers.Obstacle };
        drone.Add(new PolygonCollider { Points = [.. outline.Select(static point => point * Size / Style.Unit)] });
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
        base.OnBroken();
    }

    private void ShowHit(Morvek.Common.Pool.ObjectPool<VisualParticle> bits)
    {
        SoundManager.PlaySound("DroneHit", Transform.Position);
        VisualParticle.Spawn(bits, Transform.Position);
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>Degrees for each unit a second, and at most.</summary>
        private const float Lean = 12, MaxLean = 20, LeanRate = 5;

        private const float Bob = 0.05f * Style.Unit, BobRate = 3;

        private const float BlinkTime = 0.1f, LookTime = 1, ShudderTime = 0.5f, ShudderAngle = 24, ShudderRate = 34;

        private float lean, lid, hitAt = float.NegativeInfinity, before;
        private SKPoint look, looked;

        public void Shudder() => hitAt = Time.Now;

        protected override void OnStarted()
        {
            before = Transform.Position.X;
            StartRoutine(MoveEye());
        }

        protected override void OnFrame()
        {
            if (Time.Delta <= 0) return;
            float speed = (Transform.Position.X - before) / Time.Delta, part = (Time.Delta * LeanRate).Saturate();
            before = Transform.Position.X;
            lean = float.Lerp(lean, (speed * Lean).Clamp(-MaxLean, MaxLean), part);
            looked = new(float.Lerp(looked.X, look.X, 2 * part), 0);
        }

        protected override void Draw(Paper paper)
        {
            float since = (Time.Now - hitAt) / ShudderTime;
            float turn = lean + (since < 1 ? ShudderAngle * (1 - since) * MathF.Sin(since * ShudderTime * ShudderRate) : 0);
            paper.Canvas.Translate(0, Bob * MathF.Sin(Time.Now * BobRate));
            Get<VisualReactor>()!.Draw(
                paper, static () => Shape.Join(Shape.Disc(default, 0.66f * Size), Shape.Box(-1.3f * Size, -0.8f * Size, 2.6f * Size, 0.3f * Size)),
                () => Look.Obstacles.Drone(paper, default, Size, Time.Now, turn, looked, lid));
        }

        /// <summary>Now and then it blinks or looks aside.</summary>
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
                    look = new(Rnd.Chance(0.5f) ? -1 : 1, 0);
                    yield return Wait.Seconds(LookTime);
                    look = default;
                }
            }
        }
    }
}
