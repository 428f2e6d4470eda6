namespace Kelthorn.Engine;

/// <summary>A point of a curve, and how steeply the curve comes to it and leaves it.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);
