using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Position and size of a flame or ice spike on the ground. Lengths are in canvas units.</summary>
/// <param name="At">Centre of the flame's or spike's base.</param>
/// <param name="Up">Unit vector that points away from the ground.</param>
/// <param name="Height">Current height of the flame or spike.</param>
/// <param name="Width">Width of the base.</param>
/// <param name="Lean">Sideways offset of a spike's tip. Positive values are to the right if <paramref name="Up"/> points up.</param>
public readonly record struct Foothold(SKPoint At, SKPoint Up, float Height, float Width, float Lean = 0);
