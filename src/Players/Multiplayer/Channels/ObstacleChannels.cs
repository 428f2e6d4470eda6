using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// Channels for everything between the archers: obstacles, bonuses and birds.

public sealed class OnDmgDoneToObstacleChannel : EventChannel<OnDmgDoneToObstacleData>
{
    protected override bool IsPossible(OnDmgDoneToObstacleData data) =>
        ObstaclesController.I.GetObstacle(data.ObstID) is not Fireball && RemoteOpponent.CanDeal(data.Damage, data.Data)
        && EffectCheck.IsPossible(data.Stuff, data.EffectSubData);

    protected override bool IsReady(OnDmgDoneToObstacleData data) => !RemoteOpponent.AwaitsSplit(data.ArrowID);

    protected override void Apply(OnDmgDoneToObstacleData data)
    {
        if (ObstaclesController.I.GetObstacle(data.ObstID) is not { } obstacle)
        {
            string name = ObstaclesController.I.Names.GetName(data.ObstID);
            this.LogMatchmaking($"OnDmgDoneToObstacleChannel:: obstacle {name} with ID {data.ObstID} not found in {LevelController.I.World}");
            return;
        }

        obstacle.TakeDamage(data.Damage, data.Data, MissileCounter.I.GetArrow(data.ArrowID), PostEffect.Create(data.Stuff, data.EffectSubData));
    }
}

public sealed class OnTouchObstacleChannel : EventChannel<OnTouchObstacleData>
{
    /// <summary>
    /// Rejects messages while the turn is passing to the next shooter. No arrows are in flight then, and any bonus that appears is meant
    /// for the next shooter.
    /// </summary>
    protected override bool IsPossible(OnTouchObstacleData data) =>
        !TurnControllerSlave.I.IsSwitching && ObstaclesController.I.GetObstacle(data.ObstID) is not null
        && MissileCounter.I.GetArrow(data.ArrowID) is not null;

    protected override bool IsReady(OnTouchObstacleData data) => !RemoteOpponent.AwaitsSplit(data.ArrowID);

    protected override void Apply(OnTouchObstacleData data) =>
        ObstaclesController.I.GetObstacle(data.ObstID)!.OnArrowHit(MissileCounter.I.GetArrow(data.ArrowID)!);
}

public sealed class MessageToObstacleChannel : EventChannel<MsgToObstData>
{
    protected override bool IsPossible(MsgToObstData data) => ObstaclesController.I.GetObstacle(data.ObstID) is not null;

    protected override void Apply(MsgToObstData data) => ObstaclesController.I.GetObstacle(data.ObstID)!.OnMessage(data.MsgName, data.Data);
}

public sealed class SpotRespawnChannel : EventChannel<int>
{
    protected override bool IsPossible(int data) => Find(data) is not null;

    protected override void Apply(int data) => Find(data)!.RespawnLocal();

    private static SpotController? Find(int index) => ObstaclesController.I.Spots.FirstOrDefault(spot => spot.Index == index);
}

public sealed class LaunchBirdChannel : EventChannel<LaunchBirdData>
{
    protected override bool IsPossible(LaunchBirdData data) => BirdsController.Exists && BirdsController.I.CanLaunch(data);

    protected override void Apply(LaunchBirdData data) => BirdsController.I.Launch(data.Side, data.Speed, data.Pos);
}

public sealed class OnDmgDoneToBirdChannel : RecordChannel<OnDmgDoneToBirdData>
{
    protected override bool IsPossible(OnDmgDoneToBirdData data) =>
        RemoteOpponent.IsKnownBird(data.Main.ObstID) && RemoteOpponent.IsInLevel((Vector2)data.Pos)
        && RemoteOpponent.CanDeal(data.Main.Damage, data.Main.Data)
        && EffectCheck.IsPossible(data.Main.Stuff, data.Main.EffectSubData);

    protected override bool IsReady(OnDmgDoneToBirdData data) => !RemoteOpponent.AwaitsSplit(data.Main.ArrowID);

    protected override void Apply(OnDmgDoneToBirdData data)
    {
        var hit = data.Main;
        if (BirdsController.I.GetBird(hit.ObstID) is not { } bird) return;
        bird.MoveTo(data.Pos);
        bird.TakeDamage(hit.Damage, hit.Data, MissileCounter.I.GetArrow(hit.ArrowID), PostEffect.Create(hit.Stuff, hit.EffectSubData));
    }
}

/// <summary>Base class for channels whose messages only contain a bird ID.</summary>
public abstract class BirdChannel : RecordChannel<uint>
{
    protected override bool IsPossible(uint data) => RemoteOpponent.IsKnownBird(data);

    protected sealed override void Apply(uint data)
    {
        if (BirdsController.I.GetBird(data) is { } bird) Apply(bird);
    }

    protected abstract void Apply(Bird bird);
}

public sealed class ReleaseBirdChannel : BirdChannel
{
    protected override void Apply(Bird bird) => bird.Release();
}

public sealed class ExplodeBirdChannel : BirdChannel
{
    protected override void Apply(Bird bird) => bird.Explode();
}

public sealed class DropBirdChannel : BirdChannel
{
    protected override void Apply(Bird bird) => bird.Drop();
}
