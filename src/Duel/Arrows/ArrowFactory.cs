using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Creates an archer's arrows, one at a time, and shoots them.</summary>
public sealed class ArrowFactory(Archer archer) : IDebugLogger
{
    private BowParams bow = ConfigProvider.GetBowParams(archer.BowLevel);

    public Archer Archer => archer;

    /// <summary>The arrow in the archer's hand or on the bow, or null after the shot.</summary>
    public ArrowController? CurrentArrow { get; private set; }

    public BowParams GetBowParams() => bow;

    /// <summary>Sets the bow parameters for all arrows created from now on.</summary>
    public void SetBowParams(BowParams value) => bow = value;

    /// <summary>Creates an arrow that doesn't come from an archer's quiver, such as one shot by a cannon.</summary>
    /// <param name="kind">Arrow type.</param>
    /// <param name="level">Arrow level.</param>
    /// <param name="bowLevel">Bow level. Determines the bow damage that is added to the arrow's damage.</param>
    /// <param name="owner">The archer who counts as the shooter.</param>
    /// <param name="parent">Parent of the new arrow, or null for none.</param>
    public static ArrowController Create(ArrowheadType kind, int level, int bowLevel, Archer owner, Transform? parent = null) =>
        Create(ConfigProvider.GetCloudArrowConfig().GetArrowType(kind)!.GetLevel(level)!, ConfigProvider.GetBowParams(bowLevel), owner, parent);

    /// <summary>Creates an arrow of the archer's selected type and makes it the <see cref="CurrentArrow"/>.</summary>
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

    /// <summary>Attaches the current arrow to a transform, such as the archer's hand.</summary>
    public void AttachArrowTo(Transform parent)
    {
        if (CurrentArrow?.Transform is not { } arrow) return;
        arrow.SetParent(parent, keepWorld: false);
        arrow.LocalPosition = default;
        arrow.LocalRotation = Quaternion.Identity;
    }

    public void PlaceArrowOnBow()
    {
        if (CurrentArrow is not null) archer.Bow.AttachArrow(CurrentArrow.Transform);
    }

    /// <summary>Shoots the current arrow.</summary>
    /// <param name="aim">Direction of the shot: 0 is straight down, 0.5 is straight ahead and 1 is straight up.</param>
    /// <param name="power">How far the bow is drawn, from 0 to 1.</param>
    /// <param name="position">Position of the arrow's centre at the start of the flight.</param>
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

    /// <summary>Makes the camera follow a newly shot arrow, based on where it will land and how high it will rise.</summary>
    /// <param name="arrow">The arrow to follow.</param>
    /// <param name="speed">Launch speed, in the same unit as <see cref="ArrowController.GetSpeed"/>.</param>
    /// <param name="angle">Launch angle, in radians.</param>
    /// <param name="target">Side of the targeted archer.</param>
    public static void ShowFlight(ArrowController arrow, float speed, float angle, Side target)
    {
        var flight = arrow.Flight;
        var end = MathUtils.TraceTrajectory(
            arrow.GetPosition2D(), speed, angle, flight.GetGravity(), flight.GetWind(), GameLayers.GeometryObstacleAITargetMask, draw: false);
        float apexHeight = MathUtils.GetApexHeight(speed, angle, flight.GetGravity());
        RoundCamera.I.Behavior.FollowArrow(arrow, target, end.Point, apexHeight);
    }

    private static ArrowController Create(CloudArrowLevel level, BowParams bow, Archer owner, Transform? parent = null)
    {
        var arrow = Templates.Create(ArrowTemplates.PathOf(level.ArrowType), parent)!.Add<ArrowController>();
        arrow.Setup(bow, level.ArrowheadParams!, level, owner);
        return arrow;
    }
}
