namespace Kelthorn.Engine;

/// <summary>A keyframe of a <see cref="Curve"/>.</summary>
/// <param name="Time">Position of the keyframe on the time axis.</param>
/// <param name="Value">Value of the curve at this time.</param>
/// <param name="In">Slope just before the keyframe. If infinite, the curve keeps the previous key's value until this one.</param>
/// <param name="Out">Slope just after the keyframe. If infinite, the curve keeps this value until the next key.</param>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);
