using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Launch parameters that determine an arrow's trajectory, apart from the wind.</summary>
/// <param name="Aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
/// <param name="Speed">Launch speed, in world units per second.</param>
/// <param name="Gravity">Downward acceleration of the arrow, in world units per second squared.</param>
/// <param name="Origin">Start position of the arrow, in world units.</param>
public readonly record struct ShotTrajectory(float Aim, float Speed, float Gravity, Vector2 Origin)
{
    /// <summary>Returns the trajectory that an arrow would take if the archer shot it now.</summary>
    /// <param name="archer">The shooter.</param>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    public static ShotTrajectory Of(Archer archer, float aim, float pull) => Of(archer, aim, pull, archer.Body.ArrowPosition.XY());

    /// <summary>Returns the trajectory of a shot at full draw. The archer needn't be aiming yet.</summary>
    /// <param name="archer">The shooter.</param>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
    public static ShotTrajectory ForFullDraw(Archer archer, float aim)
    {
        var points = SettingsProvider.GetAimPoints().Points;
        float position = aim * (points.Count - 1);
        int lower = Math.Clamp((int)position, 0, points.Count - 2);
        var arrowOffset = Vector2.Lerp(points[lower], points[lower + 1], position - lower);
        return Of(archer, aim, 1, archer.Body.Position + arrowOffset * new Vector2(archer.Body.Facing, 1));
    }

    /// <summary>
    /// Returns the horizontal acceleration that the wind would give the archer's current arrow, in world units per second squared. Positive
    /// values push to the right.
    /// </summary>
    public static float GetWind(Archer archer) =>
        MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), GetAero(archer), archer.OpponentSide == Side.Right, ArrowFlight.WindScale);

    /// <summary>Returns the arrow's position after a given flight time, in world units.</summary>
    /// <param name="seconds">
    /// Flight time in seconds. Runs faster than game time, by a factor of <see cref="MathUtils.TrajectoryTimeScale"/>.
    /// </param>
    /// <param name="towardRight">Whether the archer shoots to the right.</param>
    /// <param name="wind">Acceleration caused by the wind, as returned by <see cref="GetWind"/>. Positive values push to the right.</param>
    public Vector2 GetPositionAt(float seconds, bool towardRight, float wind) =>
        Origin + MathUtils.GetTrajectoryOffset(Speed, seconds / MathUtils.TrajectoryTimeScale, GetLaunchAngle(towardRight), Gravity, wind);

    /// <summary>Returns the arrow's y coordinate at a given distance to the right of its origin, in world units.</summary>
    /// <param name="distance">Horizontal distance from the origin, in world units.</param>
    /// <param name="wind">Acceleration caused by the wind, as returned by <see cref="GetWind"/>. Positive values push to the right.</param>
    public float GetHeightAt(float distance, float wind)
    {
        float horizontalSpeed = Speed * MathF.Cos(GetLaunchAngle(towardRight: true));
        float time = distance / horizontalSpeed;

        // The wind changes the horizontal speed, so approximate the time in a few steps.
        for (int i = 0; i < 4; i++) time = (distance - wind * time * time / 2) / horizontalSpeed;
        return GetPositionAt(time, towardRight: true, wind).Y;
    }

    /// <summary>
    /// Returns whether the given archer is the first thing that the arrow would hit. Doesn't predict the movement of obstacles or birds.
    /// </summary>
    /// <param name="target">The archer to hit.</param>
    /// <param name="wind">Acceleration caused by the wind, as returned by <see cref="GetWind"/>. Positive values push to the right.</param>
    public bool Hits(Archer target, float wind)
    {
        bool towardRight = target.Side == Side.Right;
        float angle = GetLaunchAngle(towardRight);

        // Start at the arrow's tip, because the shooter's own arms would be in the way.
        float tipTime = ArrowTemplates.TipOffset / Speed;
        var tip = GetPositionAt(tipTime, towardRight, wind);
        var velocity = new Vector2(Speed * MathF.Cos(angle) + wind * tipTime, Speed * MathF.Sin(angle) - Gravity * tipTime);

        var hit = MathUtils.TraceTrajectoryWithin(
            GameLayers.HitBoxGeometryObstacleBirdShieldMask, false, tip, velocity.Length(), MathF.Atan2(velocity.Y, velocity.X), Gravity, wind,
            maxDistance: MathF.Abs(target.Body.Position.X - tip.X) + 1, SKColors.White);
        return hit.Collider is { } box && box.Transform.IsWithin(target.Body.Transform);
    }

    private float GetLaunchAngle(bool towardRight) => MathUtils.AimToAngle(Aim, towardRight).ToRadians();

    private static ShotTrajectory Of(Archer archer, float aim, float pull, Vector2 origin) =>
        new(aim, archer.Bow.ForceStat * pull, MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), GetAero(archer).FlyFactor), origin);

    private static Aero GetAero(Archer archer) => archer.Body.ArrowFactory.CurrentArrow?.GetAero() ?? default;
}
