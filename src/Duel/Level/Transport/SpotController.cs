using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A place of a level that holds an obstacle. It makes the obstacle when the level is built, and what carries it.</summary>
public sealed class SpotController : Script
{
    /// <summary>The carrier counts as back where its obstacle comes again if it has passed so near.</summary>
    private const float PassingDistance = 0.02f;

    private Action? onReturn;
    private Vector2 carrierBefore;
    private bool isOccupied;

    /// <summary>What it holds; nothing if somebody will <see cref="Attach"/> something.</summary>
    public ObstacleType? ObstacleKind { get; init; }

    /// <summary>The template of a <see cref="ObstacleType.CUSTOM"/> obstacle.</summary>
    public string? ObstacleTemplate { get; init; }

    public MoveData Move { get; init; } = new MoveData.Static();

    /// <summary>Its obstacle hangs on a wheel that runs along a thread, and that stays when the obstacle is gone.</summary>
    public bool HasTrolley { get; init; }

    /// <summary>The place on its route where its obstacle comes back.</summary>
    public Transform? RespawnPoint { get; init; }

    /// <summary>An obstacle that wants to know is told when it sets off from here.</summary>
    public PivotController? AnnouncedPivot { get; init; }

    /// <summary>Its place among the spots of the level, the same in both players' games.</summary>
    public int Index { get; set; }

    public Transporter Transporter { get; private set; } = null!;

    /// <summary>What the obstacle hangs on.</summary>
    public Transform TransporterRoot { get; private set; } = null!;

    /// <summary>It stays when it loses its obstacle.</summary>
    public bool KeepsAfterDestroy { get; set; }

    /// <summary>A route with a spot on it, from its template.</summary>
    public static SpotController Create(string routeName, float x, float y)
    {
        var route = Templates.Create(ObstaclesController.GetRouteTemplate(routeName), ObstaclesController.I.Transform)!;
        route.Transform.Position = new(x, y, 0);
        return route.GetInChildren<SpotController>()!;
    }

    /// <summary>Puts an obstacle on the empty spot.</summary>
    public void Attach(BaseObstacle obstacle, bool startMoving)
    {
        Place(obstacle);
        if (startMoving) Transporter.Activate();
    }

    /// <summary>The obstacle leaves it for good, though it may still be seen falling. Another one comes when the carrier is where it comes back.</summary>
    public void StartRespawnWait()
    {
        if (Transporter.Obstacle is { } gone) gone.Spot = null;
        (Transporter.Obstacle, isOccupied) = (null, false);
        RunOnReturn(Respawn);
    }

    /// <summary>Once, when the carrier is next where its obstacle comes back and this game decides the turn. The action tells the other player's game.</summary>
    public void RunOnReturn(Action action) => (onReturn, carrierBefore) = (action, TransporterRoot.Position.XY());

    /// <summary>The obstacle is back, if it was gone. The other player's game is told.</summary>
    public void Respawn()
    {
        if (!RoundController.I.IsMaster) return;
        RespawnLocal();
        MsgRouter.Send(MsgCodeName.SpotRespawn, Index);
    }

    /// <summary>The other player's game can't bring back what is gone for good.</summary>
    public void RespawnLocal()
    {
        if (isOccupied || (onReturn is null && RemoteOpponent.Decides)) return;
        onReturn = null;
        Place(CreateObstacle());
        Transporter.Activate();
    }

    public void OnObstacleDestroyed()
    {
        if (RespawnPoint is not null)
        {
            StartRespawnWait();
            return;
        }
        Transporter.StopAll();
        isOccupied = false;
        if (KeepsAfterDestroy) return;
        ObstaclesController.I.RemoveTransporter(Transporter.Id);
        ObstaclesController.I.RemoveSpot(this);
        Object.Destroy();
    }

    protected override void OnCreated()
    {
        TransporterRoot = new SceneObject(nameof(Transporter), Transform).Transform;
        if (Move is not MoveData.Static) TransporterRoot.Object.Add<FixedStepInterpolation>();
        Transporter = Move.AddTo(Object, TransporterRoot);
        if (HasTrolley) TransporterRoot.Object.Add(new TrolleyView { Spot = this });
        KeepsAfterDestroy |= HasTrolley;
        if (ObstacleKind is not null) Place(CreateObstacle());
        if (Transporter is LineTransporter line && AnnouncedPivot is not null) line.StepChanged += Announce;
        ObstaclesController.I.AddTransporter(Transporter);
        ObstaclesController.I.AddSpot(this);
    }

    protected override void OnFixedStep()
    {
        if (onReturn is null) return;
        var (before, now, point) = (carrierBefore, TransporterRoot.Position.XY(), RespawnPoint?.Position.XY() ?? Transform.Position.XY());
        carrierBefore = now;
        var way = now - before;
        float part = way == default ? 0 : (Vector2.Dot(point - before, way) / way.LengthSquared()).Saturate();
        if (Vector2.Distance(before + way * part, point) > PassingDistance || !RoundController.I.LetsThingsHappen) return;
        var action = onReturn;
        onReturn = null;
        action();
    }

    private BaseObstacle CreateObstacle() => Templates.Create(
        ObstacleKind == ObstacleType.CUSTOM ? ObstacleTemplate! : ObstaclesController.GetObjectTemplate(ObstacleKind!.Value), TransporterRoot)!.Get<BaseObstacle>()!;

    private void Place(BaseObstacle obstacle)
    {
        isOccupied = true;
        obstacle.Transform.SetParent(TransporterRoot, keepWorld: false);
        obstacle.Transform.LocalPosition = default;
        (obstacle.Spot, Transporter.Obstacle) = (this, obstacle);
        if (Move is not MoveData.Static) ObstaclesController.I.IgnoreRaycastChanged += obstacle.SetIgnoreRaycast;
    }

    private void Announce(PivotController pivot, PivotStepType step)
    {
        if (pivot == AnnouncedPivot && step == PivotStepType.Transition) (Transporter.Obstacle as ILineTransportListener)?.OnLineTransportStarted();
    }
}
