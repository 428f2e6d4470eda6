using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A place in a level that holds an obstacle. Creates the obstacle and the transporter that moves it.</summary>
public sealed class SpotController : Script
{
    /// <summary>Maximum distance at which the transporter counts as passing the <see cref="RespawnPoint"/>, in world units.</summary>
    private const float PassingDistance = 0.02f;

    /// <summary>
    /// Minimum time before the <see cref="RespawnPoint"/> counts as passed, in seconds. Otherwise, an obstacle that is hit there would be back
    /// at once. The same arrow could hit it again, and a fireball would catch its own shards.
    /// </summary>
    private const float MinReturnTime = 0.3f;

    /// <summary>Action to run when the transporter next passes the <see cref="RespawnPoint"/>, or null if there is none.</summary>
    private Action? onReturn;

    /// <summary>
    /// Position of the <see cref="TransporterRoot"/> in the previous fixed step. Only updated while <see cref="onReturn"/> is set.
    /// </summary>
    private Vector2 lastCarrierPosition;

    /// <summary>Time since <see cref="onReturn"/> was set, in seconds.</summary>
    private float returnTime;

    private bool isOccupied;

    /// <summary>Kind of obstacle that the spot creates. Null if an obstacle will be added with <see cref="Attach"/>.</summary>
    public ObstacleType? ObstacleKind { get; init; }

    /// <summary>Template name of the obstacle if <see cref="ObstacleKind"/> is <see cref="ObstacleType.CUSTOM"/>.</summary>
    public string? ObstacleTemplate { get; init; }

    public MoveData Move { get; init; } = new MoveData.Static();

    /// <summary>Whether the obstacle hangs from a wheel that runs along a cord. The wheel stays when the obstacle is gone.</summary>
    public bool HasTrolley { get; init; }

    /// <summary>Point on the route at which a destroyed obstacle respawns, or null if it doesn't.</summary>
    public Transform? RespawnPoint { get; init; }

    /// <summary>
    /// Pivot that triggers <see cref="ILineTransportListener.OnLineTransportStarted"/> when the obstacle leaves it, or null.
    /// </summary>
    public PivotController? AnnouncedPivot { get; init; }

    /// <summary>Index of the spot in its level. The same on both clients.</summary>
    public int Index { get; set; }

    public Transporter Transporter { get; private set; } = null!;

    /// <summary>Parent of the obstacle, moved by the transporter.</summary>
    public Transform TransporterRoot { get; private set; } = null!;

    /// <summary>Whether the spot remains when its obstacle is destroyed.</summary>
    public bool StaysWhenEmpty { get; set; }

    /// <summary>Creates a route from its template at the given position, and returns the spot that moves along it.</summary>
    public static SpotController Create(string routeName, float x, float y)
    {
        var route = Templates.Create(ObstaclesController.GetRouteTemplate(routeName), ObstaclesController.I.Transform)!;
        route.Transform.Position = new(x, y, 0);
        return route.GetInChildren<SpotController>()!;
    }

    /// <summary>Puts an obstacle on this empty spot.</summary>
    public void Attach(BaseObstacle obstacle, bool startMoving)
    {
        Place(obstacle);
        if (startMoving) Transporter.Activate();
    }

    /// <summary>
    /// Releases the obstacle, which may still be falling. A new one spawns when the transporter next passes the <see cref="RespawnPoint"/>.
    /// </summary>
    public void StartRespawnWait()
    {
        if (Transporter.Obstacle is { } gone) gone.Spot = null;
        Transporter.Obstacle = null;
        isOccupied = false;
        RunOnReturn(Respawn);
    }

    /// <summary>
    /// Schedules an action to run once, when the transporter next passes the <see cref="RespawnPoint"/>. Only the authoritative client runs
    /// it, so the action has to notify the opponent's client.
    /// </summary>
    public void RunOnReturn(Action action)
    {
        onReturn = action;
        lastCarrierPosition = TransporterRoot.Position.XY();
        returnTime = 0;
    }

    /// <summary>Respawns the obstacle on both clients if it is gone. Does nothing unless this client is authoritative.</summary>
    public void Respawn()
    {
        if (!RoundController.I.IsMaster) return;
        RespawnLocal();
        MsgRouter.Send(MsgCodeName.SpotRespawn, Index);
    }

    /// <summary>
    /// Respawns the obstacle on this client only, if it is gone. While the opponent's client is authoritative, this only works if the spot
    /// is waiting for a respawn. Otherwise, a modified client could bring back an obstacle that is gone for good.
    /// </summary>
    public void RespawnLocal()
    {
        if (isOccupied || (onReturn is null && RemoteOpponent.IsAuthoritative)) return;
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
        if (StaysWhenEmpty) return;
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
        StaysWhenEmpty |= HasTrolley;

        if (ObstacleKind is not null) Place(CreateObstacle());
        if (Transporter is LineTransporter line && AnnouncedPivot is not null) line.StepChanged += Announce;

        ObstaclesController.I.AddTransporter(Transporter);
        ObstaclesController.I.AddSpot(this);
    }

    protected override void OnFixedStep()
    {
        if (onReturn is null) return;

        var before = lastCarrierPosition;
        var now = TransporterRoot.Position.XY();
        var point = RespawnPoint?.Position.XY() ?? Transform.Position.XY();
        lastCarrierPosition = now;
        returnTime += Time.FixedDelta;

        // Find the point closest to the respawn point on the path since the last fixed step.
        var path = now - before;
        float fraction = path == default ? 0 : (Vector2.Dot(point - before, path) / path.LengthSquared()).Saturate();
        if (Vector2.Distance(before + path * fraction, point) > PassingDistance) return;
        if (returnTime < MinReturnTime || !RoundController.I.AllowsGameEvents) return;

        var action = onReturn;
        onReturn = null;
        action();
    }

    private BaseObstacle CreateObstacle()
    {
        string template = ObstacleKind == ObstacleType.CUSTOM ? ObstacleTemplate! : ObstaclesController.GetObjectTemplate(ObstacleKind!.Value);
        return Templates.Create(template, TransporterRoot)!.Get<BaseObstacle>()!;
    }

    private void Place(BaseObstacle obstacle)
    {
        isOccupied = true;
        obstacle.Transform.SetParent(TransporterRoot, keepWorld: false);
        obstacle.Transform.LocalPosition = default;
        obstacle.Spot = this;
        Transporter.Obstacle = obstacle;
        if (Move is not MoveData.Static) ObstaclesController.I.IgnoreRaycastChanged += obstacle.SetIgnoreRaycast;
    }

    private void Announce(PivotController pivot, PivotStepType step)
    {
        if (pivot != AnnouncedPivot || step != PivotStepType.Transition) return;
        (Transporter.Obstacle as ILineTransportListener)?.OnLineTransportStarted();
    }
}
