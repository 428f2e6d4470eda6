using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>Describes how a spot moves its obstacle.</summary>
public abstract record MoveData
{
    /// <summary>Adds the matching transporter to a spot.</summary>
    internal abstract Transporter AddTo(SceneObject spot, Transform carrier);

    /// <summary>Keeps the obstacle at its spot.</summary>
    public sealed record Static : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) => spot.Add(new Transporter { Carrier = carrier });
    }

    /// <summary>Moves the obstacle continuously along a route.</summary>
    /// <param name="StartPivot">First pivot of the route.</param>
    /// <param name="SpeedFactor">Multiplier for the speed of movement and rotation. Doesn't affect rest times.</param>
    public sealed record LineRealTime(PivotController StartPivot, float SpeedFactor = 1) : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) =>
            spot.Add(new RealTimeTransporter { Carrier = carrier, CurrentPivot = StartPivot, SpeedFactor = SpeedFactor });
    }

    /// <summary>Moves the obstacle along a route between turns, stopping at each pivot that has a delay.</summary>
    /// <param name="StartPivot">First pivot of the route.</param>
    /// <param name="SpeedFactor">Multiplier for the speed of movement and rotation.</param>
    public sealed record LineTurnBased(PivotController StartPivot, float SpeedFactor = 1) : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) => spot.Add(new TurnedTransporter
        {
            Carrier = carrier,
            CurrentPivot = StartPivot,
            SpeedFactor = SpeedFactor,
            StartStep = PivotStepType.Delay,
        });
    }

    /// <summary>Moves the obstacle between random points around its spot.</summary>
    /// <param name="Range">Maximum distance from the spot along each axis, in world units.</param>
    /// <param name="Speed">Speed in world units per second.</param>
    public sealed record PositionDiffusion(float Range, float Speed) : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) =>
            spot.Add(new DiffusionTransporter { Carrier = carrier, Range = Range, Speed = Speed });
    }
}
