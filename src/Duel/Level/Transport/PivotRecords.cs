namespace Kelthorn.Level;

/// <summary>How long a carrier rests at a pivot, in seconds. For obstacles that move between turns, it is a number of turns.</summary>
public readonly record struct PivotDelay(float Time);

/// <summary>Rotation of a carrier while it is at a pivot.</summary>
/// <param name="Angle">Angle by which the carrier rotates, in degrees.</param>
/// <param name="Speed">Speed in degrees per second. 0 rotates the carrier at once.</param>
public readonly record struct PivotRotation(float Angle, float Speed);

/// <summary>Movement of a carrier from one pivot to the next.</summary>
/// <param name="NextPivot">The pivot to which the carrier moves.</param>
/// <param name="Time">Duration in seconds. 0 moves the carrier there at once.</param>
/// <param name="Ease">
/// Easing function: takes the elapsed fraction of the time, and returns the covered fraction of the path. Null means a constant speed.
/// </param>
public sealed record PivotTransition(PivotController NextPivot, float Time, Func<float, float>? Ease = null)
{
    /// <summary>Returns the fraction of the path that is covered after a fraction (0 to 1) of the travel time.</summary>
    public float GetProgress(float timeFraction) => Ease is null ? timeFraction : Ease(timeFraction);
}
