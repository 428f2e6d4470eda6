using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A place of a level that holds an obstacle. It makes the obstacle when the level is built, and what carries it.</summary>
public sealed class SpotController : Script
{
    private Transform carrier = null!;
    private bool isOccupied;

    /// <summary>What it holds.</summary>
    public required ObstacleType ObstacleKind { get; init; }

    /// <summary>The template of a <see cref="ObstacleType.CUSTOM"/> obstacle.</summary>
    public string? ObstacleTemplate { get; init; }

    /// <summary>Its place among the spots of the level, the same in both players' games.</summary>
    public int Index { get; set; }

    public Transporter Transporter { get; private set; } = null!;

    /// <summary>It stays when it loses its obstacle.</summary>
    public bool KeepsAfterDestroy { get; set; }

    /// <summary>The obstacle is back, if it was gone.</summary>
    public void Respawn()
    {
        if (isOccupied) return;
        Place(CreateObstacle());
        Transporter.Activate();
    }

    public void OnObstacleDestroyed()
    {
        Transporter.StopAll();
        isOccupied = false;
        if (KeepsAfterDestroy) return;
        ObstaclesController.I.RemoveTransporter(Transporter.Id);
        ObstaclesController.I.RemoveSpot(this);
        Object.Destroy();
    }

    protected override void OnCreated()
    {
        carrier = new SceneObject(nameof(Transporter), Transform).Transform;
        Transporter = Object.Add<Transporter>();
        Place(CreateObstacle());
        ObstaclesController.I.AddTransporter(Transporter);
        ObstaclesController.I.AddSpot(this);
    }

    private BaseObstacle CreateObstacle() =>
        Templates.Create(ObstacleKind == ObstacleType.CUSTOM ? ObstacleTemplate! : ObstaclesController.GetObjectTemplate(ObstacleKind), carrier)!.Get<BaseObstacle>()!;

    private void Place(BaseObstacle obstacle)
    {
        isOccupied = true;
        (obstacle.Spot, Transporter.Obstacle) = (this, obstacle);
    }
}
