using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// What becomes of arrows in flight. The same one flies here and is told how it ends.

public abstract class ArrowChannel<T> : RecordChannel<T> where T : notnull
{
    protected abstract uint GetId(T data);

    protected virtual bool CanBe(T data) => true;

    protected abstract void Apply(ArrowController arrow, T data);

    protected static void Place(ArrowController arrow, Pos3D position, Pos3D angles) =>
        (arrow.Transform.Position, arrow.Transform.Rotation) = (((Vector3)position) with { Z = 0 }, Angles.Euler(angles));

    protected sealed override bool IsPossible(T data) => MissileCounter.I.GetArrow(GetId(data))?.Owner.Location == RemoteOpponent.Place && CanBe(data);

    protected sealed override bool IsReady(T data) => !RemoteOpponent.IsAhead(GetId(data));

    protected sealed override void Apply(T data) => Apply(MissileCounter.I.GetArrow(GetId(data))!, data);
}

public sealed class ArrowOnHitChannel : ArrowChannel<ArrowOnHitData>
{
    protected override uint GetId(ArrowOnHitData data) => data.ID;

    protected override bool CanBe(ArrowOnHitData data) => RemoteOpponent.IsInLevel(data.Pos) && RemoteOpponent.IsTurn(data.Rot) && RemoteOpponent.CanHit(data.HitInfo);

    protected override void Apply(ArrowController arrow, ArrowOnHitData data)
    {
        Place(arrow, data.Pos, data.Rot);
        arrow.ApplyHit(data.HitInfo, new FakeDamageReceiver(data.HitInfo.Type));
    }
}

/// <summary>The arrow sticks where it does in the other game, also if what it has hit stands elsewhere here.</summary>
public sealed class ArrowOnThrustInChannel : ArrowChannel<ArrowOnThrustInData>, IDebugLogger
{
    protected override uint GetId(ArrowOnThrustInData data) => data.ID;

    protected override bool CanBe(ArrowOnThrustInData data) =>
        RemoteOpponent.IsInLevel(data.Pos) && RemoteOpponent.IsTurn(data.Rot) && RemoteOpponent.IsInLevel(data.HitPoint) && RemoteOpponent.IsInLevel(data.ReceiverPos) && DamageReceiverController.I.Get(data.ReceiverID) is not null;

    protected override void Apply(ArrowController arrow, ArrowOnThrustInData data)
    {
        Place(arrow, data.Pos, data.Rot);
        var receiver = DamageReceiverController.I.Get(data.ReceiverID)!;
        var (back, tip) = (arrow.GetBack().Position.XY(), arrow.Tip.Position.XY());
        if (Stage.Current.Physics.LineCast(back, tip, GameLayers.HitBoxGeometryObstacleBirdShieldMask, out var hit) && hit.Collider!.Get<IDamageReceiver>()?.ReceiverId == receiver.Id)
        {
            if (hit.IsHitBox()) arrow.Transform.Position = arrow.Transform.Position with { Z = ArrowFlight.BehindBody };
            hit.AttachToHit(arrow.Transform);
            arrow.StopOnHit(hit, notifyPenetrable: true);
            return;
        }
        this.LogDebug($"ArrowOnThrustInChannel:: Not Hit {data.ReceiverID}");
        var own = receiver.Transform;
        bool isBody = own.Object.Layer == GameLayers.HitBox || own.Object.Layer == GameLayers.ExplHitBox;
        var target = isBody ? own.Parent ?? own : own;
        GameUtils.SetLayerRecursively(arrow.Object, target.Object.Layer);
        var place = own.Position - ((Vector3)data.ReceiverPos - arrow.Transform.Position);
        arrow.Transform.Position = place with { Z = target.Position.Z + (isBody ? ArrowFlight.BehindBody : 0) };
        target.Attach(arrow.Transform);
        arrow.StopAt(target, data.HitPoint, notifyPenetrable: true);
    }
}

public sealed class ArrowOnPenetrateChannel : ArrowChannel<ArrowOnPenetrateData>
{
    protected override uint GetId(ArrowOnPenetrateData data) => data.ArrowID;

    /// <summary>The arrow has struck it off its place before: what still lives can't be put in somebody's way.</summary>
    protected override bool CanBe(ArrowOnPenetrateData data) =>
        RemoteOpponent.IsInLevel((Vector2)data.ObstPos) && ObstaclesController.I.GetObstacle(data.ObstID) is IPenetrable and BaseObstacle { Spot: null };

    protected override void Apply(ArrowController arrow, ArrowOnPenetrateData data)
    {
        var obstacle = ObstaclesController.I.GetObstacle(data.ObstID)!;
        obstacle.Transform.Position = ((Vector2)data.ObstPos).To_XYz(0);
        arrow.SetPenetrable((IPenetrable)obstacle);
        arrow.Transform.Attach(obstacle.Transform);
    }
}

public abstract class ArrowEndChannel : ArrowChannel<uint>
{
    protected sealed override uint GetId(uint data) => data;
}

public sealed class ArrowOnDestroyedChannel : ArrowEndChannel
{
    protected override void Apply(ArrowController arrow, uint data) => arrow.DestroyInFlight();
}

public sealed class ArrowOnTangentChannel : ArrowEndChannel
{
    protected override void Apply(ArrowController arrow, uint data) => arrow.Deflect();
}

public sealed class ArrowOnOutOfBoundsChannel : ArrowEndChannel
{
    protected override void Apply(ArrowController arrow, uint data) => arrow.OnOutOfBounds();
}
