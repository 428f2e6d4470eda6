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

/// <summary>Swallows the arrow that touches it, and bursts. It is gone then until it comes back on its route.</summary>
public sealed class Fireball : BaseObstacle, ILineTransportListener
{
    private const float Radius = 34;
    private const string BurstWord = "BURST", ReturnWord = "RETURN";

    private static readonly Pair<int, int> counts = new(5, 7);
    private static readonly Pair<float, float> forces = new(5, 8), damages = new(0.05f, 0.08f);

    private FireballData? burst;

    public override BitMask AcceptedDamageKinds { get; } = ~new BitMask((int)DamageKind.FireballShard);

    public override bool DestroysArrow => true;

    public override HitTargetType? TargetType => HitTargetType.Fireball;

    public override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>How it will burst, the same in both players' games.</summary>
    private FireballData Data => burst ??= Draw();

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
        throw new NotSupportedException("Whatever hits a fireball touches it.");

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
            FireballShard.Throw(place, pieces, Data.Damage, (360f / Data.Shards * i + Data.StartAngle).ToRadians(), Data.Forces[i]);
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

    private static bool IsDrawn(FireballData it) => it.Shards >= counts.First && it.Shards <= counts.Second && it.Forces.Length == it.Shards
        && it.Damage >= damages.First && it.Damage <= damages.Second && Array.TrueForAll(it.Forces, static force => force >= forces.First && force <= forces.Second);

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
        private Vector2 before, way = -Vector2.UnitY;

        protected override void OnFrame()
        {
            var moved = Transform.Position.XY() - before;
            if (moved.Length() > 0.001f) way = Vector2.Lerp(way, Vector2.Normalize(moved), 0.2f);
            before = Transform.Position.XY();
        }

        protected override void Draw(Paper paper) => Obstacles.Fireball(paper, default, Radius, new SKPoint(way.X, -way.Y), Time.Now);
    }
}
