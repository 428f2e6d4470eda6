using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>A drop of acid from an <see cref="AcidExplosion"/>. Flies in an arc, like an arrow.</summary>
/// <param name="start">Start position.</param>
/// <param name="speed">Launch speed, in the same unit as <see cref="ArrowController.GetSpeed"/>.</param>
/// <param name="angle">Launch angle, in radians.</param>
internal sealed class AcidClot(Vector2 start, float speed, float angle)
{
    /// <summary>Fraction of the wind strength that acts on a drop of acid.</summary>
    private const float WindFactor = 0.25f;

    private readonly Vector2 start = start;

    public Vector2 Position { get; private set; } = start;

    public Vector2 Direction { get; private set; } = new(MathF.Cos(angle), MathF.Sin(angle));

    /// <summary>Game time at which the drop hit something, in seconds. Null while it is flying.</summary>
    public float? LandingTime { get; private set; }

    /// <summary>Moves the drop along its path and checks whether it has hit anything on the way.</summary>
    /// <param name="time">Time since the launch, in seconds.</param>
    /// <param name="hit">The hit, if there is one.</param>
    /// <returns>Whether the drop has hit something.</returns>
    public bool Fly(float time, out Hit hit)
    {
        var next = start + MathUtils.GetTrajectoryOffset(speed, time, angle, PlayTerms.I.GetGravity(), PlayTerms.I.GetWind() * WindFactor);
        bool hasMet = Stage.Current.Physics.LineCast(Position, next, GameLayers.HitBoxGeometryObstacleBirdShieldMask, out hit);

        if (next != Position) Direction = Vector2.Normalize(next - Position);
        Position = hasMet ? hit.Point : next;
        if (hasMet) LandingTime = Time.Now;
        return hasMet;
    }
}
