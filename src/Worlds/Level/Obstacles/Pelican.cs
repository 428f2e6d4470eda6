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

    /// <summary>y coordinate at or below which the pelican is under water, in world units.</summary>
    private const float WaterLevel = 0.5f;

    /// <summary>Half the length of the pelican, in canvas units.</summary>
    private const float Size = 52;

    /// <summary>How long a fallen pelican remains on the ground if it is in view, in seconds.</summary>
    private const float RemainTime = 1;

    private bool isUnderwater;
    private bool isFalling;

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
        bool isLow = Transform.Position.Y <= WaterLevel;
        if (isLow == isUnderwater || isFalling) return;
        isUnderwater = isLow;
        if (!isUnderwater) return;

        SoundManager.PlaySound("PelicanDive", Transform.Position);
        if (HasFish || !RoundController.I.AllowsGameEvents || !Rnd.Chance(FishChance)) return;
        HasFish = true;
        MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, CatchMessage, null));
    }

    protected override void OnContact(Contact contact)
    {
        if (!isFalling || contact.Other.Object.Layer != GameLayers.Geometry) return;
        bool isInView = RoundCamera.I.ViewBounds.Contains(Transform.Position.XY());
        Object.Destroy(isInView ? RemainTime : 0);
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
        /// <summary>How long the pelican takes to turn round, in seconds. When it appears, it turns towards the player.</summary>
        private const float TurnTime = 0.4f;

        /// <summary>Current width as a fraction of the full width. Negative while the pelican still faces the other way.</summary>
        private float width;

        private bool facesLeft;

        public required Pelican Bird { get; init; }

        protected override void OnFrame()
        {
            bool isTurned = !Bird.isFalling && facesLeft != Transform.WorldMatrix.M11 < 0;
            if (isTurned) (facesLeft, width) = (!facesLeft, -width);
            width = MathF.Min(1, width + 2 * Time.Delta / TurnTime);
        }

        protected override void Draw(Paper paper)
        {
            // The drawing faces left, but the pelican flies to the right.
            paper.Canvas.Scale(-MathF.CopySign(MathF.Max(0.01f, MathF.Abs(width)), width), 1);
            Get<VisualReactor>()!.Draw(
                paper,
                static () => Shape.Join(
                    Shape.Disc(new(0.1f * Size, 0), 0.8f * Size, 0.4f * Size), Shape.Disc(new(-0.5f * Size, -0.34f * Size), 0.26f * Size)),
                () => Birds.Pelican(paper, default, Size, Bird.isFalling ? 0.2f : Time.WrappedNow, Bird.HasFish));
        }
    }
}
