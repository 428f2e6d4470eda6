using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A pelican that dives for fish at the lowest point of its route. If hit while carrying a fish, it drops the fish, which can hurt an
/// archer.
/// </summary>
public sealed class Pelican : BaseObstacle, ILineTransportListener
{
    /// <summary>Probability that the pelican catches a fish in a dive.</summary>
    private const float FishChance = 0.4f;

    /// <summary>Name of the message that gives the pelican a fish on the opponent's client.</summary>
    private const string CatchMessage = "FISH";

    /// <summary>y coordinate at or below which the pelican may catch a fish, in world units.</summary>
    private const float FishingLevel = 0.5f;

    /// <summary>Half the length of the pelican, in canvas units.</summary>
    private const float Size = 52;

    /// <summary>How long a fallen pelican remains on the ground if it is in view, in seconds.</summary>
    private const float RemainTime = 1;

    private bool isFishing;
    private bool isFalling;

    /// <summary>When the fallen pelican disappears, in seconds of game time.</summary>
    private double removalTime = double.PositiveInfinity;

    /// <summary>Whether the pelican has a fish in its beak.</summary>
    public bool HasFish { get; private set; }

    public override HitTargetType? TargetType => HitTargetType.Pelican;

    public override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    public static SceneObject Build(Transform? parent)
    {
        var bird = new SceneObject(nameof(Pelican), parent) { Layer = GameLayers.BirdAndRT };
        bird.Add(new BoxCollider { Size = new(1.5f, 0.8f) });
        bird.Add<VisualReactor>();
        bird.Add(new View { Bird = bird.Add<Pelican>() });
        return bird;
    }

    /// <summary>Called when the pelican starts another lap of its route. If it still has a fish, the fish disappears.</summary>
    public void OnLineTransportStarted() => HasFish = false;

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (isFalling) return damage.Base;

        OpponentTurnBudget.Current?.ExpectFall(Fish.DamageRate, dependsOnBodyPart: true);
        Spot?.StartRespawnWait();
        Transform.Free();
        SoundManager.PlaySound("BirdHit", Transform.Position);
        VisualParticle.Spawn(PoolController.I.Feathers, Transform.Position);

        if (data.Source == DamageKind.Explosion)
        {
            isFalling = true;
            Object.Destroy();
            return damage.Base;
        }

        Get<VisualReactor>()!.React(data.Source);
        if (data.Source is DamageKind.Fire or DamageKind.Vampire) RoundCamera.I.Behavior.FollowTarget(Transform);
        if (HasFish)
        {
            HasFish = false;
            bool passesArchers = data.Source is DamageKind.AcidClot or DamageKind.Cluster;
            Fish.Throw(Transform.Position.XY(), data.ForceDirection.X < 0 ? -1 : 1, Random.NextSingle(), passesArchers);
        }
        else if (arrow is null)
        {
            RoundCamera.I.Behavior.ShowFalling(Transform);
        }

        Fall(data);
        return damage.Base;
    }

    public override void OnArrowHit(ArrowController arrow) => TakeDamage(default, default, arrow, null);

    public override void OnMessage(string name, byte[]? data) => HasFish |= name == CatchMessage;

    public override void SetIgnoreRaycast(bool on)
    {
        if (!isFalling) base.SetIgnoreRaycast(on);
    }

    protected override void OnFixedStep()
    {
        bool isLow = Transform.Position.Y <= FishingLevel;
        if (isLow == isFishing || isFalling) return;
        isFishing = isLow;
        if (!isFishing || HasFish || !RoundController.I.AllowsGameEvents || !Rnd.Chance(FishChance)) return;
        HasFish = true;
        MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, CatchMessage, null));
    }

    protected override void OnContact(Contact contact)
    {
        if (!isFalling || contact.Other.Object.Layer != GameLayers.Geometry) return;
        bool isInView = RoundCamera.I.ViewBounds.Contains(Transform.Position.XY());
        float delay = isInView ? RemainTime : 0;
        removalTime = Math.Min(removalTime, Stage.Clock.Now + delay);
        Object.Destroy(delay);
    }

    /// <summary>Makes the pelican fall to the ground. Arrows can no longer hit it.</summary>
    private void Fall(DamageData data)
    {
        isFalling = true;
        Object.SetLayerRecursively(GameLayers.Bones);
        foreach (var drawable in Object.GetAllInChildren<Drawable>()) drawable.SortingOrder = -1;
        Bird.Knock(Object.Add(new Body()), data);
    }

    /// <summary>Applies hits to the pelican and reports them to the opponent's client.</summary>
    private sealed class Relay(Pelican bird) : IObstacleDamageReceiver
    {
        private readonly DamageRelay relay = new(bird);

        public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) => relay.TakeDamage(damage, data, arrow, effect);

        public void OnArrowHit(ArrowController arrow)
        {
            if (bird.isFalling) return;
            relay.OnArrowHit(arrow);
            MsgRouter.Send(MsgCodeName.OnTouchObstacle, new OnTouchObstacleData(bird.Id, arrow.Id));
        }
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>
        /// How long the pelican takes to turn round, in seconds. It turns towards the player when it appears, and away when it disappears.
        /// </summary>
        private const float TurnTime = 0.4f;

        /// <summary>Vertical speed above which the pelican starts to tilt and to fold its wings, in world units per second.</summary>
        private const float MinTiltSpeed = 1.5f;

        /// <summary>Vertical speed at which the pelican points in its flight direction, in world units per second.</summary>
        private const float FullTiltSpeed = 4;

        /// <summary>How quickly the pelican tilts, per second. Higher values respond faster.</summary>
        private const float TiltRate = 14;

        /// <summary>How quickly the pelican folds and spreads its wings, per second. Higher values respond faster.</summary>
        private const float FoldRate = 6;

        /// <summary>Distance from the centre of the pelican to the tip of its bill, in world units.</summary>
        private const float BillReach = 1.78f * Size / Style.WorldUnit;

        /// <summary>Current width as a fraction of the full width. Negative while the pelican still faces the other way.</summary>
        private float width;

        private bool facesLeft;

        /// <summary>Angle of the bill above the horizontal, in radians. Negative when the bill points down.</summary>
        private float tilt;

        /// <summary>How far the wings are folded, from 0 to 1.</summary>
        private float fold;

        private bool showsFish;
        private bool isInWater;

        public required Pelican Bird { get; init; }

        /// <summary>Velocity on the route, in world units per second. Zero when the pelican has been shot down.</summary>
        private Vector2 RouteVelocity => (Bird.Spot?.Transporter.Motion.PositionDelta ?? default) / Time.FixedDelta;

        protected override void OnFrame()
        {
            Turn();
            Tilt();
            Splash();
        }

        protected override void Draw(Paper paper)
        {
            // The drawing faces left, but the pelican flies to the right.
            paper.Canvas.Scale(-MathF.CopySign(MathF.Max(0.01f, MathF.Abs(width)), width), 1);
            paper.Canvas.RotateRadians(tilt);
            Get<VisualReactor>()!.Draw(
                paper,
                static () => Shape.Join(
                    Shape.Disc(new(0.1f * Size, 0), 0.8f * Size, 0.4f * Size), Shape.Disc(new(-0.5f * Size, -0.34f * Size), 0.26f * Size)),
                () => Birds.Pelican(paper, default, Size, Bird.isFalling ? 0.2f : Time.WrappedNow, showsFish, fold));
        }

        private void Turn()
        {
            bool isTurned = !Bird.isFalling && facesLeft != Transform.WorldMatrix.M11 < 0;
            if (isTurned) (facesLeft, width) = (!facesLeft, -width);
            float secondsLeft = (float)(Bird.removalTime - Stage.Clock.Now);
            width = MathF.Min(MathF.Min(1, width + 2 * Time.Delta / TurnTime), MathF.Max(0, 2 * secondsLeft / TurnTime));

            // The pelican swallows its fish as it turns round. The fish disappears when only the edge of the paper is visible.
            if (width >= 0 || Bird.isFalling) showsFish = Bird.HasFish;
        }

        /// <summary>Tilts the pelican in its flight direction while it climbs or dives steeply. It dives with folded wings.</summary>
        private void Tilt()
        {
            var velocity = RouteVelocity;
            float steepness = Ease.Smooth(((MathF.Abs(velocity.Y) - MinTiltSpeed) / (FullTiltSpeed - MinTiltSpeed)).Saturate());
            float targetTilt = steepness * MathF.Atan2(velocity.Y, MathF.Abs(velocity.X));
            float targetFold = velocity.Y < 0 ? steepness : 0;
            tilt += (targetTilt - tilt) * (1 - MathF.Exp(-TiltRate * Time.Delta));
            fold += (targetFold - fold) * (1 - MathF.Exp(-FoldRate * Time.Delta));
        }

        /// <summary>Shows a splash when the pelican dives or falls into the water, and when it comes out again.</summary>
        private void Splash()
        {
            var scenery = LevelController.PaperWorld.Scenery;
            float surface = (Style.H - scenery.WaterSurface) / Style.WorldUnit;
            var position = Transform.Position;

            // The bill enters the water first, and comes out first. If the pelican is falling, it can be any other part.
            float bill = Bird.isFalling ? -BillReach : BillReach * MathF.Sin(tilt);
            bool wasInWater = isInWater;
            isInWater = position.Y + bill < surface;
            if (isInWater == wasInWater) return;

            // Arrows that are stuck in the pelican disappear under water, too.
            foreach (var drawable in Object.GetAllInChildren<PaperDrawable>()) drawable.WaterSurface = surface;
            if (isInWater) SoundManager.PlaySound("PelicanDive", position);

            var velocity = Get<Body>()?.Velocity ?? RouteVelocity;
            float secondsToSurface = velocity.Y == 0 ? 0 : (surface - position.Y) / velocity.Y;
            TimedDrawing.Show(
                new(position.X + velocity.X * secondsToSurface, surface, 0), BackController.SplashTime, scenery.DrawDiveSplash, order: 1);
        }
    }
}
