namespace Kelthorn.Engine;

/// <summary>A point on a <see cref="Curve"/>.</summary>
/// <param name="Time">Time of the point.</param>
/// <param name="Value">Value of the curve at this time.</param>
/// <param name="In">Slope before the point. If infinite, the curve keeps the previous key's value until this point.</param>
/// <param name="Out">Slope after the point. If infinite, the curve keeps this value until the next point.</param>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);
