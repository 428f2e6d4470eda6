using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>A clot of an <see cref="AcidExplosion"/>. It flies like an arrow, but only as the shot's clock says, and the wind hardly moves it.</summary>
/// <param name="start">Where it begins.</param>
/// <param name="speed">Of its launch.</param>
/// <param name="angle">Of its launch, radians.</param>
internal sealed class AcidClot(Vector2 start, float speed, float angle)
{
    private const float WindPart = 0.25f;

    private readonly Vector2 start = start;

    public Vector2 Position { get; private set; } = start;

    public Vector2 Way { get; private set; } = new(MathF.Cos(angle), MathF.Sin(angle));

    /// <summary>When it has hit something; it is splashed there for a moment.</summary>
    public float? LandedAt { get; private set; }

    /// <param name="time">Since the launch.</param>
    /// <param name="met">What it has hit on the way from its former place.</param>
    public bool Fly(float time, out Hit met)
    {
        var next = start + MathUtils.GetTrajectoryOffset(speed, time, angle, PlayTerms.I.GetGravity(), PlayTerms.I.GetWind() * WindPart);
        bool hasMet = Stage.Current.Physics.LineCast(Position, next, GameLayers.HitBoxGeometryObstacleBirdShieldMask, out met);
        if (next != Position) Way = Vector2.Normalize(next - Position);
        Position = hasMet ? met.Point : next;
        if (hasMet) LandedAt = Time.Now;
        return hasMet;
    }
}
