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
/// A fireball that destroys arrows. When it is hit, it bursts into glowing shards. It reappears when its carrier next passes the respawn
/// point.
/// </summary>
public sealed class Fireball : BaseObstacle, ILineTransportListener
{
    /// <summary>Radius in canvas units.</summary>
    private const float Radius = 34;

    /// <summary>Name of the message that makes the fireball burst in the other player's game.</summary>
    private const string BurstWord = "BURST";

    /// <summary>Name of the message that makes the fireball reappear in the other player's game.</summary>
    private const string ReturnWord = "RETURN";

    /// <summary>Minimum and maximum number of shards.</summary>
    private static readonly Pair<int, int> counts = new(5, 7);

    /// <summary>Minimum and maximum launch speed of a shard, in the same unit as the speed of an arrow.</summary>
    private static readonly Pair<float, float> forces = new(5, 8);

    /// <summary>Minimum and maximum damage of a shard, as a fraction of the target's full health.</summary>
    private static readonly Pair<float, float> damages = new(0.05f, 0.08f);

    private FireballData? burst;

    public override BitMask AcceptedDamageKinds { get; } = ~new BitMask((int)DamageKind.FireballShard);

    public override bool DestroysArrow => true;

    public override HitTargetType? TargetType => HitTargetType.Fireball;

    public override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>Random values that determine how the fireball bursts. They are the same in both players' games.</summary>
    private FireballData Data => burst ??= Draw();

    /// <summary>Whether the fireball has burst and hasn't reappeared yet.</summary>
    private bool IsHidden => !Object.IsActive;

    public static SceneObject Build(Transform? parent)
    {
        var ball = new SceneObject(nameof(Fireball), parent) { Layer = GameLayers.Obstacle };
        ball.Add(new CircleCollider { Radius = Radius / Style.Unit });
        ball.Add<Fireball>();
        ball.Add(new View());
        return ball;
    }

    public override byte[] GetStartData() => Data.ToBytes();

    public override void SetStartData(byte[]? data)
    {
        if (data?.FromBytes<FireballData>() is { } word && IsDrawn(word)) burst = word;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) =>
        throw new NotSupportedException("A fireball takes no damage. Any hit makes it burst.");

    public override void OnArrowHit(ArrowController arrow) => Explode();

    public override void OnMessage(string name, byte[]? data)
    {
        if (name == BurstWord) Explode();
        else if (name == ReturnWord) Object.SetActive(true);
    }

    public void OnLineTransportStarted() => SoundManager.PlaySound("FireballStart", Transform.Position);

    private void Explode()
    {
        if (IsHidden) return;
        OpponentTurnBudget.Current?.ExpectFall(Data.Damage);

        var place = Transform.Position.XY();
        SoundManager.PlaySound("FireballHit", Transform.Position);

        var pieces = new FireballShard.Burst();
        for (int i = 0; i < Data.Shards; i++)
        {
            float angle = (360f / Data.Shards * i + Data.StartAngle).ToRadians();
            FireballShard.Throw(place, pieces, Data.Damage, angle, Data.Forces[i]);
        }

        Object.SetActive(false);
        Spot?.RunOnReturn(() =>
        {
            Object.SetActive(true);
            MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, ReturnWord, null));
        });
    }

    private FireballData Draw()
    {
        int count = Random.Next(counts.First, counts.Second + 1);
        return new(Random.NextSingle() * 180, count, Between(damages), [.. Enumerable.Range(0, count).Select(_ => Between(forces))]);

        float Between(Pair<float, float> range) => float.Lerp(range.First, range.Second, Random.NextSingle());
    }

    /// <summary>
    /// Returns whether burst data from the other player's game is within the limits. A modified game could send anything.
    /// </summary>
    private static bool IsDrawn(FireballData it) =>
        it.Shards >= counts.First && it.Shards <= counts.Second && it.Forces.Length == it.Shards
        && it.Damage >= damages.First && it.Damage <= damages.Second
        && Array.TrueForAll(it.Forces, static force => force >= forces.First && force <= forces.Second);

    /// <summary>Makes the fireball burst in both players' games when it is hit.</summary>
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
            MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(ball.Id, BurstWord, null));
        }
    }

    private sealed class View : PaperDrawable
    {
        private Vector2 before;

        /// <summary>Smoothed direction of flight.</summary>
        private Vector2 way = -Vector2.UnitY;

        protected override void OnFrame()
        {
            var moved = Transform.Position.XY() - before;
            if (moved.Length() > 0.001f) way = Vector2.Lerp(way, Vector2.Normalize(moved), 0.2f);
            before = Transform.Position.XY();
        }

        protected override void Draw(Paper paper) => Obstacles.Fireball(paper, default, Radius, new SKPoint(way.X, -way.Y), Time.Now);
    }
}
