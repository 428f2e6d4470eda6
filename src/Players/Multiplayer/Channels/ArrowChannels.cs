using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Base class for channels whose messages report what happens to the opponent's flying arrows. Both clients simulate the flight, but only
/// the authoritative client decides how it ends.
/// </summary>
public abstract class ArrowChannel<T> : RecordChannel<T> where T : notnull
{
    /// <summary>Returns the ID of the arrow that the message is about.</summary>
    protected abstract uint GetId(T data);

    /// <summary>Whether the message is possible. Only called if the arrow exists and belongs to the opponent.</summary>
    protected virtual bool IsValid(T data) => true;

    protected abstract void Apply(ArrowController arrow, T data);

    /// <summary>Moves an arrow to the position and rotation reported by the opponent's client.</summary>
    /// <param name="arrow">The arrow to move.</param>
    /// <param name="position">Position of the arrow, in world units.</param>
    /// <param name="angles">Rotation of the arrow, in degrees.</param>
    protected static void MoveArrow(ArrowController arrow, Pos3D position, Pos3D angles)
    {
        arrow.Transform.Position = ((Vector3)position) with { Z = 0 };
        arrow.Transform.Rotation = Angles.Euler(angles);
    }

    protected sealed override bool IsPossible(T data) =>
        MissileCounter.I.GetArrow(GetId(data))?.Owner.Location == RemoteOpponent.ArcherLocation
        && IsValid(data);

    protected sealed override bool IsReady(T data) => !RemoteOpponent.AwaitsSplit(GetId(data));

    protected sealed override void Apply(T data) => Apply(MissileCounter.I.GetArrow(GetId(data))!, data);
}

public sealed class ArrowOnHitChannel : ArrowChannel<ArrowOnHitData>
{
    protected override uint GetId(ArrowOnHitData data) => data.ID;

    protected override bool IsValid(ArrowOnHitData data) =>
        RemoteOpponent.IsInLevel(data.Pos) && RemoteOpponent.IsValidRotation(data.Rot) && RemoteOpponent.CanHit(data.HitInfo);

    protected override void Apply(ArrowController arrow, ArrowOnHitData data)
    {
        MoveArrow(arrow, data.Pos, data.Rot);
        arrow.ApplyHit(data.HitInfo, new FakeDamageReceiver(data.HitInfo.Type));
    }
}

/// <summary>
/// Makes an arrow stick in the same object as on the opponent's client, even if the object is in a different position on this client.
/// </summary>
public sealed class ArrowOnThrustInChannel : ArrowChannel<ArrowOnThrustInData>, IDebugLogger
{
    protected override uint GetId(ArrowOnThrustInData data) => data.ID;

    protected override bool IsValid(ArrowOnThrustInData data) =>
        RemoteOpponent.IsInLevel(data.Pos) && RemoteOpponent.IsValidRotation(data.Rot) && RemoteOpponent.IsInLevel(data.HitPoint)
        && RemoteOpponent.IsInLevel(data.ReceiverPos) && DamageReceiverController.I.Get(data.ReceiverID) is not null;

    protected override void Apply(ArrowController arrow, ArrowOnThrustInData data)
    {
        MoveArrow(arrow, data.Pos, data.Rot);
        var receiver = DamageReceiverController.I.Get(data.ReceiverID)!;
        var back = arrow.GetBack().Position.XY();
        var tip = arrow.Tip.Position.XY();

        if (Stage.Current.Physics.LineCast(back, tip, GameLayers.HitBoxGeometryObstacleBirdShieldMask, out var hit)
            && hit.Collider!.Get<IDamageReceiver>()?.ReceiverId == receiver.Id)
        {
            if (hit.IsHitBox())
                arrow.Transform.Position = arrow.Transform.Position with { Z = ArrowFlight.StuckInBodyZ };
            hit.AttachToHit(arrow.Transform);
            arrow.StopOnHit(hit, notifyPenetrable: true);
            return;
        }

        // The arrow doesn't touch the object on this client. Attach it anyway, with the same offset as on the opponent's client.
        this.LogDebug($"ArrowOnThrustInChannel:: Not Hit {data.ReceiverID}");
        var receiverTransform = receiver.Transform;
        bool isBody = receiverTransform.Object.Layer == GameLayers.HitBox || receiverTransform.Object.Layer == GameLayers.ExplHitBox;
        var target = isBody ? receiverTransform.Parent ?? receiverTransform : receiverTransform;
        GameUtils.SetLayerRecursively(arrow.Object, target.Object.Layer);

        var position = receiverTransform.Position - ((Vector3)data.ReceiverPos - arrow.Transform.Position);
        arrow.Transform.Position = position with { Z = target.Position.Z + (isBody ? ArrowFlight.StuckInBodyZ : 0) };
        target.Attach(arrow.Transform);
        arrow.StopAt(target, data.HitPoint, notifyPenetrable: true);
    }
}

public sealed class ArrowOnPenetrateChannel : ArrowChannel<ArrowOnPenetrateData>
{
    protected override uint GetId(ArrowOnPenetrateData data) => data.ArrowID;

    /// <summary>
    /// Only accepts obstacles that are no longer attached to a spot in the level. Otherwise, a modified client could move any obstacle into
    /// a player's way.
    /// </summary>
    protected override bool IsValid(ArrowOnPenetrateData data) =>
        RemoteOpponent.IsInLevel((Vector2)data.ObstPos) && ObstaclesController.I.GetObstacle(data.ObstID) is IPenetrable and BaseObstacle { Spot: null };

    protected override void Apply(ArrowController arrow, ArrowOnPenetrateData data)
    {
        var obstacle = ObstaclesController.I.GetObstacle(data.ObstID)!;
        obstacle.Transform.Position = ((Vector2)data.ObstPos).To_XYz(0);
        arrow.SetPenetrable((IPenetrable)obstacle);
        arrow.Transform.Attach(obstacle.Transform);
    }
}

/// <summary>Base class for channels whose messages only contain an arrow ID.</summary>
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
    protected override void Apply(ArrowController arrow, uint data)
    {
        // On this client, a laser arrow may already have turned into a spark, which can't bounce off.
        if (arrow.Arrowhead.StopsArrow) arrow.Deflect();
        else arrow.DestroyInFlight();
    }
}

public sealed class ArrowOnOutOfBoundsChannel : ArrowEndChannel
{
    protected override void Apply(ArrowController arrow, uint data) => arrow.OnOutOfBounds();
}
