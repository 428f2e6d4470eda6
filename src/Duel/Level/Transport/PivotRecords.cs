namespace Kelthorn.Level;

/// <summary>How long a carrier rests at a stop. One that moves between turns counts turns instead of seconds.</summary>
public readonly record struct PivotDelay(float Time);

/// <summary>A turn on the spot.</summary>
/// <param name="Angle">Degrees.</param>
/// <param name="Speed">Degrees in a second; 0 turns at once.</param>
public readonly record struct PivotRotation(float Angle, float Speed);

/// <summary>The way to the next stop.</summary>
/// <param name="NextPivot">Where it leads.</param>
/// <param name="Time">Seconds; 0 jumps.</param>
/// <param name="Ease">Part of the way by part of the time.</param>
public sealed record PivotTransition(PivotController NextPivot, float Time, Func<float, float>? Ease = null)
{
    public float Eased(float part) => Ease is null ? part : Ease(part);
}
