using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>A place on the ground where a flame or a spike of ice stands.</summary>
/// <param name="At">Its foot.</param>
/// <param name="Up">Away from the ground, of length 1.</param>
/// <param name="Height">As it is now.</param>
/// <param name="Width">At its foot.</param>
/// <param name="Lean">How far a spike's tip stands aside, to the right of who stands there.</param>
public readonly record struct Foothold(SKPoint At, SKPoint Up, float Height, float Width, float Lean = 0);
