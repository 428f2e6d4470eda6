using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>How the obstacle of a spot is moved about.</summary>
public abstract record MoveData
{
    /// <summary>Puts what moves the carrier on the spot.</summary>
    internal abstract Transporter AddTo(SceneObject spot, Transform carrier);

    /// <summary>Stays where the spot is.</summary>
    public sealed record Static : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) => spot.Add(new Transporter { Carrier = carrier });
    }

    /// <summary>Round a route without end.</summary>
    /// <param name="StartPivot">Of the route.</param>
    /// <param name="SpeedFactor">How fast it moves and turns, not how long it rests.</param>
    public sealed record LineRealTime(PivotController StartPivot, float SpeedFactor = 1) : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) =>
            spot.Add(new RealTimeTransporter { Carrier = carrier, CurrentPivot = StartPivot, SpeedFactor = SpeedFactor });
    }

    /// <summary>Along a route, on to the next stop between turns.</summary>
    /// <param name="StartPivot">Of the route.</param>
    /// <param name="SpeedFactor">How fast it moves and turns.</param>
    public sealed record LineTurnBased(PivotController StartPivot, float SpeedFactor = 1) : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) => spot.Add(
            new TurnedTransporter { Carrier = carrier, CurrentPivot = StartPivot, SpeedFactor = SpeedFactor, StartStep = PivotStepType.Delay });
    }

    /// <summary>Wanders about the spot.</summary>
    /// <param name="Range">Units to each side.</param>
    /// <param name="Speed">Units in a second.</param>
    public sealed record PositionDiffusion(float Range, float Speed) : MoveData
    {
        internal override Transporter AddTo(SceneObject spot, Transform carrier) =>
            spot.Add(new DiffusionTransporter { Carrier = carrier, Range = Range, Speed = Speed });
    }
}
