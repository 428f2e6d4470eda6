using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Moves an arrow through the air. Its position depends only on the launch parameters, the gravity and wind at launch, and the number of
/// fixed steps since then. Both clients therefore calculate the same flight without exchanging messages. Aim previews and bots use the same
/// formula.
/// </summary>
public sealed class ArrowFlight(Aero aero, Transform arrow, float minThrustLength, bool towardRight) : IDebugLogger
{
    /// <summary>Fraction of the wind strength that acts on an arrow.</summary>
    public const float WindScale = 0.25f;

    /// <summary>Z position of an arrow that is stuck in a body. The body is drawn in front of the arrow and hides its tip.</summary>
    public const float StuckInBodyZ = 0.01f;

    /// <summary>
    /// Minimum speed for an arrow to stick in a target, in the same unit as <see cref="GetSpeed"/>. Slower arrows glance off.
    /// </summary>
    private const float MinPenetrateSpeed = 5;

    /// <summary>Speed above which an arrow's penetration depth no longer increases, in the same unit as <see cref="GetSpeed"/>.</summary>
    private const float MaxThrustSpeed = 15;

    /// <summary>Damage above which an arrow's penetration depth no longer increases.</summary>
    private const float MaxThrustDamage = 15;

    /// <summary>
    /// Penetration depth of an arrow with a speed of 10 that does <see cref="MaxThrustDamage"/> or more, in world units. The speed is in
    /// the same unit as <see cref="GetSpeed"/>.
    /// </summary>
    private const float FullThrustDepth = 0.5f;

    /// <summary>Penetration depth multiplier for ground and walls, which are harder than other targets.</summary>
    private const float GroundDepthFactor = 0.5f;

    /// <summary>Radius within which an arrow pushes flies (the insects) aside, in world units.</summary>
    private const float FlySweepRadius = 1.5f;

    /// <summary>
    /// How quickly an arrow turns towards its direction of flight. The maximum rotation per fixed step is this value × (speed × step
    /// duration)², in degrees.
    /// </summary>
    private const float TurnRate = 300;

    /// <summary>Threshold below which distances are treated as zero, in world units.</summary>
    private const float MinDistance = 1e-5f;

    private readonly Collider[] foundColliders = new Collider[10];
    private Aero aero = aero;
    private Vector2 launchPosition, direction;
    private float launchSpeed, cos, sin, gravity, wind, speed;
    private double lastStepTime;
    private int stepCount;
    private bool isUnderway;

    /// <summary>Whether the arrow pushes flies (the insects) out of its way.</summary>
    public bool SweepsFlies { get; set; }

    public bool IsTowardRight => towardRight;

    /// <summary>World position of the arrow at the most recent launch or change of direction.</summary>
    public Vector2 LaunchPosition => launchPosition;

    /// <summary>Like <see cref="FlightTime"/>, but for the arrow's interpolated position on screen. Advances every frame.</summary>
    public float DrawnFlightTime
    {
        get
        {
            float time = (stepCount - 2) * Time.FixedDelta + (float)(Stage.Current.Clock.Now - lastStepTime);
            return isUnderway ? time : Math.Max(0, time);
        }
    }

    /// <summary>
    /// How long the arrow has flown from <see cref="LaunchPosition"/> to its current position, in seconds. Advances every fixed step.
    /// </summary>
    public float FlightTime => (stepCount - 1) * Time.FixedDelta;

    public float GetLaunchSpeed() => launchSpeed;

    public float GetSin() => sin;

    public float GetCos() => cos;

    /// <summary>
    /// Returns the current speed, in the same unit as the launch speed. Multiply by <see cref="MathUtils.TrajectoryTimeScale"/> to get
    /// world units per second.
    /// </summary>
    public float GetSpeed() => speed;

    /// <summary>Returns the direction of flight as a unit vector, or zero if the arrow hasn't moved yet.</summary>
    public Vector2 GetDirection() => direction;

    public Vector2 GetVelocity() => direction * speed;

    public Aero GetAero() => aero;

    /// <summary>Replaces the arrow's aerodynamics. Only used by test scenes, before the launch.</summary>
    public void SetAero(Aero value) => aero = value;

    /// <summary>Returns the gravity acting on this arrow, as determined at launch.</summary>
    public float GetGravity() => gravity;

    /// <summary>Returns the horizontal wind acting on this arrow, as determined at launch. Positive values push to the right.</summary>
    public float GetWind() => wind;

    /// <summary>Adjusts the arrow's wind resistance to the aim direction. Call this before the launch.</summary>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
    public void SetWindFactorByAim(float aim) => aero.SetWindFactorByAim(aim);

    /// <summary>Starts the flight at the arrow's current position.</summary>
    /// <param name="angle">Launch angle in radians.</param>
    /// <param name="speed">Launch speed, in the same unit as <see cref="GetSpeed"/>.</param>
    /// <param name="isUnderway">
    /// Whether the arrow is already in flight and only changes course. It then moves on without the initial delay of one fixed step.
    /// </param>
    public void Launch(float angle, float speed, bool isUnderway = false)
    {
        this.LogDebug("OnLaunch");
        launchSpeed = speed;
        cos = MathF.Cos(angle);
        sin = MathF.Sin(angle);
        gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), aero.FlyFactor);
        wind = MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), aero, towardRight, WindScale);

        lastStepTime = Stage.Current.Clock.Now;
        launchPosition = arrow.Position.XY();
        stepCount = isUnderway ? 1 : 0;
        this.isUnderway = isUnderway;
    }

    /// <summary>Returns the arrow's position at the given number of seconds after the launch.</summary>
    public Vector2 GetPositionAt(float seconds) => launchPosition + MathUtils.GetTrajectoryOffset(launchSpeed, seconds, cos, sin, gravity, wind);

    /// <summary>Moves the arrow along its path. The position lags one fixed step behind the flight time.</summary>
    /// <param name="flightTime">Seconds since the launch.</param>
    /// <param name="fixedStep">Length of a fixed step, in seconds.</param>
    /// <returns>Whether the arrow has moved and may have hit something.</returns>
    public bool Advance(float flightTime, float fixedStep)
    {
        int currentStep = (int)MathF.Round(flightTime / fixedStep);
        if (currentStep <= stepCount) return false;

        var from = GetPositionAt(Math.Max(0, FlightTime));  // a reported hit may have moved the arrow itself
        float elapsed = (currentStep - Math.Max(1, stepCount)) * fixedStep;
        stepCount = currentStep;
        lastStepTime = Stage.Current.Clock.Now;
        Move(from, GetPositionAt((currentStep - 1) * fixedStep), elapsed);
        Turn(elapsed);
        if (SweepsFlies) SweepFlies(from);
        return currentStep > 1;
    }

    /// <summary>Returns whether the arrow can stick in a target. It must be fast enough and fly tip first.</summary>
    public bool CanPenetrate() => Vector2.Dot(direction, arrow.Right.XY()) > 0.5f && speed >= MinPenetrateSpeed;

    /// <summary>Sticks the arrow into its target. The faster the arrow and the greater the damage, the deeper it goes in.</summary>
    public void ThrustIn(Hit hit, float damage)
    {
        float depth = ThrustDepth(damage) * (hit.IsLayer(GameLayers.Geometry) ? GroundDepthFactor : 1);
        float centerDistance = hit.IsLayer(GameLayers.Shield) ? Rnd.Random(0.2f, 0.3f) : ArrowTemplates.TipOffset - depth;
        arrow.Position = (hit.Point - direction * centerDistance).To_XYz(hit.IsHitBox() ? StuckInBodyZ : 0);
        hit.AttachToHit(arrow);
    }

    /// <summary>Attaches a skewered target to the arrow, which carries it along.</summary>
    /// <returns>The target's new position.</returns>
    public Vector2 Skewer(IDamageReceiver target)
    {
        var at = arrow.Position.XY();
        float ahead = Vector2.Dot(target.Transform.Position.XY() - at, direction);
        if (ahead > MinDistance) at += direction * ahead;
        target.Transform.Position = at.To_XYz(0);
        arrow.Attach(target.Transform);
        target.Transform.Object.SetLayerRecursively(arrow.Object.Layer); // otherwise the arrow would keep hitting the target
        return at;
    }

    private float ThrustDepth(float damage)
    {
        float damageFraction = damage.Clamp(0, MaxThrustDamage) / MaxThrustDamage;
        return speed.Clamp(0, MaxThrustSpeed) / 10 * float.Lerp(minThrustLength, FullThrustDepth, damageFraction);
    }

    private void Move(Vector2 from, Vector2 to, float seconds)
    {
        var offset = to - from;
        float length = offset.Length();
        arrow.Position = to.To_XYz(0);
        if (length < MinDistance) return;
        direction = offset / length;
        speed = length / seconds / MathUtils.TrajectoryTimeScale;
    }

    /// <summary>Turns the arrow towards its direction of flight. Slower arrows turn more slowly.</summary>
    private void Turn(float seconds)
    {
        if (direction == default) return;

        float angle = MathF.Atan2(direction.Y, direction.X);
        // Arrows that fly to the left are turned around the y axis. Otherwise, they would be upside down.
        var target = towardRight
            ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle)
            : Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle - MathF.PI) * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

        float dot = MathF.Abs(Quaternion.Dot(arrow.Rotation, target));
        float angleLeft = 2 * MathF.Acos(Math.Min(dot, 1)).ToDegrees();
        float maxAngle = TurnRate * speed * seconds * speed * seconds;
        arrow.Rotation = dot > 0.999999f || maxAngle >= angleLeft ? target : Quaternion.Slerp(arrow.Rotation, target, maxAngle / angleLeft);
    }

    private void SweepFlies(Vector2 from)
    {
        var at = arrow.Position.XY();
        if (Vector2.Distance(at, from) < MinDistance) return;

        var heading = Vector2.Normalize(at - from);
        var sideways = new Vector2(heading.Y, -heading.X);
        int count = Stage.Current.Physics.OverlapCircle(at, FlySweepRadius, new BitMask(GameLayers.Obstacle), foundColliders);
        for (int i = 0; i < count; i++)
        {
            var target = foundColliders[i].Get<MediatorDamageReceiver>()?.Owner.Transform ?? foundColliders[i].Transform;
            if (target.Object.Get<IFly>() is not { } fly) continue;
            fly.Push(Vector2.Dot(sideways, target.Position.XY() - at) > 0 ? sideways : -sideways);
        }
        Array.Clear(foundColliders);
    }
}
