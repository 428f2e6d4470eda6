using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Makes an archer's arrows, one at a time, and shoots them.</summary>
public sealed class ArrowFactory(Archer archer) : IDebugLogger
{
    private BowParams bow = ConfigProvider.GetBowParams(archer.BowLevel);

    public Archer Archer => archer;

    /// <summary>In his hand or on the bow; nothing after the shot.</summary>
    public ArrowController? CurrentArrow { get; private set; }

    public BowParams GetBowParams() => bow;

    /// <summary>For the arrows that are made from now on.</summary>
    public void SetBowParams(BowParams value) => bow = value;

    /// <summary>An arrow that is in nobody's quiver.</summary>
    /// <param name="kind">Of the arrow.</param>
    /// <param name="level">Of the arrow.</param>
    /// <param name="bowLevel">Of the bow that it counts as shot with.</param>
    /// <param name="owner">Who counts as its shooter.</param>
    /// <param name="parent">What it lies on.</param>
    public static ArrowController Create(ArrowheadType kind, int level, int bowLevel, Archer owner, Transform? parent = null) =>
        Create(ConfigProvider.GetCloudArrowConfig().GetArrowType(kind)!.GetLevel(level)!, ConfigProvider.GetBowParams(bowLevel), owner, parent);

    /// <summary>Of the kind that he has selected.</summary>
    public void CreateArrow()
    {
        this.LogDebug("Create Arrow");
        CurrentArrow = Create(archer.CurrentArrowStack.GetLevelConfig(), bow, archer);
    }

    public void DestroyArrow()
    {
        CurrentArrow?.Object.Destroy();
        CurrentArrow = null;
    }

    /// <summary>Puts it into a hand.</summary>
    public void AttachArrowTo(Transform parent)
    {
        if (CurrentArrow?.Transform is not { } arrow) return;
        arrow.SetParent(parent, keepWorld: false);
        (arrow.LocalPosition, arrow.LocalRotation) = (default, Quaternion.Identity);
    }

    public void PlaceArrowOnBow()
    {
        if (CurrentArrow is not null) archer.Bow.AttachArrow(CurrentArrow.Transform);
    }

    /// <param name="aim">0 down, 0.5 ahead, 1 up.</param>
    /// <param name="power">Pull of the bow, 0 to 1.</param>
    /// <param name="position">Of the arrow's middle, where the flight begins.</param>
    public void Shoot(float aim, float power, Vector3 position)
    {
        var arrow = CurrentArrow ?? throw new InvalidOperationException($"{archer.PlayerName} has no arrow to shoot.");
        arrow.Transform.Free(Vector3.One);
        arrow.Transform.Position = position;
        float speed = archer.Bow.ForceStat * power;
        float angle = MathUtils.AimToAngle(aim, arrow.IsTowardRight).ToRadians();
        arrow.Flight.SetWindFactorByAim(aim);
        arrow.Launch(angle, speed, withSound: true);
        ShowFlight(arrow, speed, angle, archer.OpponentSide);
        CurrentArrow = null;
    }

    /// <summary>The camera knows beforehand how high the arrow rises and where it comes down.</summary>
    public static void ShowFlight(ArrowController arrow, float speed, float angle, Side target)
    {
        var flight = arrow.Flight;
        var end = MathUtils.TraceTrajectory(
            arrow.GetPosition2D(), speed, angle, flight.GetGravity(), flight.GetWind(), GameLayers.GeometryObstacleAITargetMask, draw: false);
        RoundCamera.I.Behavior.FollowArrow(arrow, target, end.Point, MathUtils.GetApexHeight(speed, angle, flight.GetGravity()));
    }

    private static ArrowController Create(CloudArrowLevel level, BowParams bow, Archer owner, Transform? parent = null)
    {
        var arrow = Templates.Create(ArrowTemplates.PathOf(level.ArrowType), parent)!.Add<ArrowController>();
        arrow.Setup(bow, level.ArrowheadParams!, level, owner);
        return arrow;
    }
}
