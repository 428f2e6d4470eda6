using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Where an arrow is. Its place depends on nothing but its launch, with the gravity and the wind of that moment, and the number of steps since. Aims and bots
/// look ahead by the same formula, and both players' games work out the same flight without a word.
/// </summary>
public sealed class ArrowFlight(Aero aero, Transform arrow, float minThrustLength, bool towardRight) : IDebugLogger
{
    /// <summary>How strongly the wind's strength pushes an arrow.</summary>
    public const float WindScale = 0.25f;

    /// <summary>Of an arrow that sticks in a body: that hides what is in it.</summary>
    public const float BehindBody = 0.01f;

    /// <summary>Slower than this it glances off.</summary>
    private const float MinPenetrateSpeed = 5;

    /// <summary>Speed and damage above which it sticks no deeper.</summary>
    private const float MaxThrustSpeed = 15, MaxThrustDamage = 15;

    /// <summary>How deep an arrow of ten units a second goes in that has done all the damage it can.</summary>
    private const float FullThrustDepth = 0.5f;

    /// <summary>Ground and walls let only the head in.</summary>
    private const float Hardness = 0.5f;

    private const float FlySweepRadius = 1.5f;
    private const float Shortest = 1e-5f;

    private readonly Collider[] swept = new Collider[10];
    private Aero aero = aero;
    private Vector2 start, direction;
    private float launchSpeed, cos, sin, gravity, wind, speed;
    private float steppedAt;
    private int steps;
    private bool isUnderway;

    /// <summary>Drives flies out of its way.</summary>
    public bool SweepsFlies { get; set; }

    public bool IsTowardRight => towardRight;

    /// <summary>Where it was launched.</summary>
    public Vector2 LaunchPosition => start;

    /// <summary>Seconds since the launch for which a picture shows it: between two steps it glides.</summary>
    public float ShownTime
    {
        get
        {
            float time = (steps - 2) * Time.FixedDelta + Time.Now - steppedAt;
            return isUnderway ? time : Math.Max(0, time);
        }
    }

    /// <summary>Seconds of its way since the launch.</summary>
    public float FlownTime => (steps - 1) * Time.FixedDelta;

    public float GetLaunchSpeed() => launchSpeed;

    public float GetSin() => sin;

    public float GetCos() => cos;

    /// <summary>In the measure of the launch speed; the world sees it <see cref="MathUtils.TrajectoryTimeScale"/> times as fast.</summary>
    public float GetSpeed() => speed;

    /// <summary>Of length 1, once it has moved.</summary>
    public Vector2 GetDirection() => direction;

    public Vector2 GetVelocity() => direction * speed;

    public Aero GetAero() => aero;

    /// <summary>For trials, before the launch.</summary>
    public void SetAero(Aero value) => aero = value;

    /// <summary>What this arrow feels of the round's gravity.</summary>
    public float GetGravity() => gravity;

    /// <summary>What this arrow feels of the round's wind; positive to the right.</summary>
    public float GetWind() => wind;

    /// <summary>Before the launch: some arrows feel less wind when they are shot high.</summary>
    public void SetWindFactorByAim(float aim) => aero.SetWindFactorByAim(aim);

    /// <summary>From where the arrow is now.</summary>
    /// <param name="angle">Radians.</param>
    /// <param name="speed">Of the shot.</param>
    /// <param name="isUnderway">It flies already, and goes another way from here on without a stop.</param>
    public void Launch(float angle, float speed, bool isUnderway = false)
    {
        this.LogDebug("OnLaunch");
        (launchSpeed, cos, sin) = (speed, MathF.Cos(angle), MathF.Sin(angle));
        gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), aero.FlyFactor);
        wind = MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), aero, towardRight, WindScale);
        steppedAt = Time.Now;
        (start, steps, this.isUnderway) = (arrow.Position.XY(), isUnderway ? 1 : 0, isUnderway);
    }

    /// <summary>Where it is so many seconds after its launch.</summary>
    public Vector2 At(float seconds) => start + MathUtils.GetTrajectoryOffset(launchSpeed, seconds, cos, sin, gravity, wind);

    /// <summary>Moves it by the clock, which it follows one step behind.</summary>
    /// <param name="flightTime">Since the launch.</param>
    /// <param name="fixedStep">Length of a step.</param>
    /// <returns>Whether it has gone a way on which it can have met something.</returns>
    public bool Advance(float flightTime, float fixedStep)
    {
        int now = (int)MathF.Round(flightTime / fixedStep);
        if (now <= steps) return false;
        var from = arrow.Position.XY();
        float passed = (now - Math.Max(1, steps)) * fixedStep;
        (steps, steppedAt) = (now, Time.Now);
        Move(from, At((now - 1) * fixedStep), passed);
        Turn(passed);
        if (SweepsFlies) SweepFlies(from);
        return now > 1;
    }

    /// <summary>Fast enough, and with its tip ahead.</summary>
    public bool CanPenetrate() => Vector2.Dot(direction, arrow.Right.XY()) > 0.5f && speed >= MinPenetrateSpeed;

    /// <summary>Sticks the arrow into what it has hit: the faster it was and the more it hurt, the deeper.</summary>
    public void ThrustIn(Hit hit, float damage)
    {
        float depth = ThrustDepth(damage) * (hit.IsLayer(GameLayers.Geometry) ? Hardness : 1);
        float outside = hit.IsLayer(GameLayers.Shield) ? Rnd.Random(0.2f, 0.3f) : ArrowTemplates.TipAt - depth;
        arrow.Position = (hit.Point - direction * outside).To_XYz(hit.IsHitBox() ? BehindBody : 0);
        hit.AttachToHit(arrow);
    }

    /// <summary>Takes along what it has run through.</summary>
    /// <returns>Where that is now.</returns>
    public Vector2 Skewer(IDamageReceiver target)
    {
        var at = arrow.Position.XY();
        float ahead = Vector2.Dot(target.Transform.Position.XY() - at, direction);
        if (ahead > Shortest) at += direction * ahead;
        target.Transform.Position = at.To_XYz(0);
        arrow.Attach(target.Transform);
        target.Transform.Object.SetLayerOfAll(arrow.Object.Layer);             // or the arrow would hit it again and again
        return at;
    }

    private float ThrustDepth(float damage)
    {
        float hurt = damage.Clamp(0, MaxThrustDamage) / MaxThrustDamage;
        return speed.Clamp(0, MaxThrustSpeed) / 10 * float.Lerp(minThrustLength, FullThrustDepth, hurt);
    }

    private void Move(Vector2 from, Vector2 to, float seconds)
    {
        var way = to - from;
        float length = way.Length();
        arrow.Position = to.To_XYz(0);
        // The other player's game can have put it elsewhere before its first step.
        if (length < Shortest || seconds <= 0) return;
        direction = way / length;
        speed = length / seconds / MathUtils.TrajectoryTimeScale;
    }

    /// <summary>It follows its way the more slowly, the slower it flies.</summary>
    private void Turn(float seconds)
    {
        if (direction == default) return;
        float angle = MathF.Atan2(direction.Y, direction.X);
        // Towards the left it flies upright too, seen from behind.
        var target = towardRight
            ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle)
            : Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle - MathF.PI) * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        float dot = MathF.Abs(Quaternion.Dot(arrow.Rotation, target));
        float left = 2 * MathF.Acos(Math.Min(dot, 1)).ToDegrees(), most = 300 * speed * seconds * speed * seconds;
        arrow.Rotation = dot > 0.999999f || most >= left ? target : Quaternion.Slerp(arrow.Rotation, target, most / left);
    }

    private void SweepFlies(Vector2 from)
    {
        var at = arrow.Position.XY();
        if (Vector2.Distance(at, from) < Shortest) return;
        var way = Vector2.Normalize(at - from);
        var aside = new Vector2(way.Y, -way.X);
        int count = Stage.Current.Physics.OverlapCircle(at, FlySweepRadius, new BitMask(GameLayers.Obstacle), swept);
        for (int i = 0; i < count; i++)
        {
            var it = swept[i].Get<MediatorDamageReceiver>()?.Owner.Transform ?? swept[i].Transform;
            if (it.Object.Get<IFly>() is not { } fly) continue;
            fly.Push(Vector2.Dot(aside, it.Position.XY() - at) > 0 ? aside : -aside);
        }
        Array.Clear(swept);
    }
}
