using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// A fireball that destroys arrows. Any hit makes it burst into glowing shards. It later reappears at the respawn point on its route.
/// </summary>
public sealed class Fireball : BaseObstacle, ILineTransportListener
{
    /// <summary>Radius of the fireball, in canvas units.</summary>
    private const float Radius = 34;

    /// <summary>Name of the message that makes the fireball burst on the opponent's client.</summary>
    private const string BurstMessage = "BURST";

    /// <summary>Name of the message that makes the fireball reappear on the opponent's client.</summary>
    private const string ReturnMessage = "RETURN";

    /// <summary>Minimum and maximum number of shards per burst.</summary>
    private static readonly Pair<int, int> shardCountRange = new(5, 7);

    /// <summary>Minimum and maximum launch speed of a shard, in the same unit as <see cref="ArrowController.GetSpeed"/>.</summary>
    private static readonly Pair<float, float> speedRange = new(5, 8);

    /// <summary>Minimum and maximum damage when a shard hits an archer, as a fraction of the archer's maximum health.</summary>
    private static readonly Pair<float, float> damageRange = new(0.05f, 0.08f);

    private FireballData? burstData;

    public override BitMask AcceptedDamageKinds { get; } = ~new BitMask((int)DamageKind.FireballShard);

    public override bool DestroysArrow => true;

    public override HitTargetType? TargetType => HitTargetType.Fireball;

    public override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>Random parameters of the fireball's burst, the same on both clients.</summary>
    private FireballData BurstData => burstData ??= ChooseBurstData();

    /// <summary>Whether the fireball has burst and hasn't reappeared yet.</summary>
    private bool IsHidden => !Object.IsActive;

    public static SceneObject Build(Transform? parent)
    {
        var ball = new SceneObject(nameof(Fireball), parent) { Layer = GameLayers.Obstacle };
        ball.Add(new CircleCollider { Radius = Radius / Style.WorldUnit });
        ball.Add<Fireball>();
        ball.Add(new View());
        return ball;
    }

    public override byte[] GetStartData() => BurstData.ToBytes();

    public override void SetStartData(byte[]? data)
    {
        if (data?.FromBytes<FireballData>() is { } received && IsValid(received)) burstData = received;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) =>
        throw new NotSupportedException("A fireball takes no damage. Any hit makes it burst.");

    public override void OnArrowHit(ArrowController arrow) => Explode();

    public override void OnMessage(string name, byte[]? data)
    {
        if (name == BurstMessage) Explode();
        else if (name == ReturnMessage) Reappear();
    }

    public void OnLineTransportStarted()
    {
        if (!IsHidden) PlayStartSound();
    }

    private void Explode()
    {
        if (IsHidden) return;
        OpponentTurnBudget.Current?.ExpectFall(BurstData.Damage);

        var position = Transform.Position.XY();
        SoundManager.PlaySound("FireballHit", Transform.Position);
        ExplosionHotwave.Show(position);

        var sharedState = new FireballShard.Burst();
        for (int i = 0; i < BurstData.Shards; i++)
        {
            float angle = (360f / BurstData.Shards * i + BurstData.StartAngle).ToRadians();
            FireballShard.Throw(position, sharedState, BurstData.Damage, angle, BurstData.Forces[i]);
        }

        Object.SetActive(false);
        Spot?.RunOnReturn(() =>
        {
            Reappear();
            MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, ReturnMessage, null));
        });
    }

    private void Reappear()
    {
        Object.SetActive(true);
        PlayStartSound();
    }

    /// <summary>Plays the sound of a fireball that starts a lap. Two calls in quick succession play it only once.</summary>
    private void PlayStartSound() => SoundManager.PlayOwnedSound(this, "FireballStart", position: Transform.Position);

    private FireballData ChooseBurstData()
    {
        int count = Random.Next(shardCountRange.First, shardCountRange.Second + 1);
        return new(Random.NextSingle() * 180, count, Between(damageRange), [.. Enumerable.Range(0, count).Select(_ => Between(speedRange))]);

        float Between(Pair<float, float> range) => float.Lerp(range.First, range.Second, Random.NextSingle());
    }

    /// <summary>
    /// Returns whether burst data from the opponent's client is within the allowed ranges. A modified client could send anything.
    /// </summary>
    private static bool IsValid(FireballData data) =>
        data.Shards >= shardCountRange.First && data.Shards <= shardCountRange.Second && data.Forces.Length == data.Shards
        && data.Damage >= damageRange.First && data.Damage <= damageRange.Second
        && Array.TrueForAll(data.Forces, static force => force >= speedRange.First && force <= speedRange.Second);

    /// <summary>Makes the fireball burst on both clients when it is hit.</summary>
    private sealed class Relay(Fireball ball) : IObstacleDamageReceiver
    {
        public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
        {
            Touch();
            return damage.Base;
        }

        public void OnArrowHit(ArrowController arrow) => Touch();

        private void Touch()
        {
            if (ball.IsHidden) return;
            ball.Explode();
            MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(ball.Id, BurstMessage, null));
        }
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>How long the fireball takes to flare up when it appears, in seconds.</summary>
        private const float GrowTime = 0.4f;

        /// <summary>How quickly the flames turn when the fireball changes its direction, per second. Higher values turn faster.</summary>
        private const float TurnRate = 13;

        private Vector2 positionLastFrame;

        /// <summary>Smoothed flight direction in world space.</summary>
        private Vector2 direction = -Vector2.UnitY;

        /// <summary>Current size as a fraction of the full size.</summary>
        private float scale;

        protected override void OnEnabled() => scale = 0;

        protected override void OnFrame()
        {
            scale = Math.Min(1, scale + Time.Delta / GrowTime);
            var movement = Transform.Position.XY() - positionLastFrame;
            if (movement.Length() > 0.001f) direction = Vector2.Lerp(direction, Vector2.Normalize(movement), 1 - MathF.Exp(-TurnRate * Time.Delta));
            positionLastFrame = Transform.Position.XY();
        }

        protected override void Draw(Paper paper)
        {
            paper.Canvas.Scale(MathF.Max(0.01f, Ease.Out(scale)));
            Obstacles.Fireball(paper, default, Radius, new SKPoint(direction.X, -direction.Y), Time.WrappedNow);
        }
    }
}
