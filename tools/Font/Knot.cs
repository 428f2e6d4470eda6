using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>A point on a stroke of a letter.</summary>
/// <param name="Position">Position of the point, in thousandths of an em.</param>
/// <param name="Heading">
/// Direction of the stroke, in radians anticlockwise from the x axis. Null to derive it from the neighbouring knots.
/// </param>
/// <param name="PenScale">Pen scale at this point, where 1 is the normal pen size for the font weight.</param>
internal readonly record struct Knot(Vector2 Position, float? Heading, float PenScale);
