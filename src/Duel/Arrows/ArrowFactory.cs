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

    /// <summary>Of the kind that he has selected.</summary>
    public void CreateArrow()
    {
        this.LogDebug("Create Arrow");
        var level = archer.CurrentArrowStack.GetLevelConfig();
        var arrow = Templates.Create(ArrowTemplates.PathOf(level.ArrowType))!;
        CurrentArrow = arrow.Add<ArrowController>();
        CurrentArrow.Setup(bow, level.ArrowheadParams!, level, archer);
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
}
