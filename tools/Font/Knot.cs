using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>A point that a stroke runs through.</summary>
/// <param name="Heading">In radians, anticlockwise from right, if the stroke is curved here.</param>
/// <param name="Pen">1 is the weight's full pen.</param>
internal readonly record struct Knot(Vector2 At, float? Heading, float Pen);
