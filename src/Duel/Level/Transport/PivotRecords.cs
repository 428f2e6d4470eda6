namespace Kelthorn.Level;

/// <summary>How long an obstacle rests at a pivot. In seconds, or in turns for obstacles that only move between turns.</summary>
public readonly record struct PivotDelay(float Time);

/// <summary>Rotation of an obstacle while it is at a pivot.</summary>
/// <param name="Angle">Angle to rotate by, in degrees.</param>
/// <param name="Speed">Speed in degrees per second. 0 rotates the obstacle immediately.</param>
public readonly record struct PivotRotation(float Angle, float Speed);

/// <summary>Movement of an obstacle from one pivot to the next.</summary>
/// <param name="NextPivot">The pivot to move to.</param>
/// <param name="Time">Duration in seconds. 0 moves the obstacle there immediately.</param>
/// <param name="Ease">
/// Easing function that maps the elapsed fraction of the time to the covered fraction of the path. Null means a constant speed.
/// </param>
public sealed record PivotTransition(PivotController NextPivot, float Time, Func<float, float>? Ease = null)
{
    /// <summary>Maps the elapsed fraction (0 to 1) of the travel time to the covered fraction of the path.</summary>
    public float GetProgress(float timeFraction) => Ease is null ? timeFraction : Ease(timeFraction);
}
