namespace Kelthorn.Engine;

/// <summary>A stiff piece of a figure, between two of its points. Lengths are the figure's own units, angles degrees.</summary>
/// <param name="Parent">The bone that it hangs on, by its place in the list; parents come first, and the first has none (-1).</param>
/// <param name="From">The point at which it hangs.</param>
/// <param name="To">The point at its other end.</param>
/// <param name="Min">How far it may be turned against its parent, counted from the pose in which the figure stands.</param>
/// <param name="IsRound">A disc round its end instead of a limb: a head.</param>
public sealed record RagdollBone(string Name, int Parent, int From, int To, float Radius, float Mass, float Min = 0, float Max = 0, bool IsRound = false);
