namespace Kelthorn.Arrows;

/// <summary>The arrows of one type that an archer takes into a battle.</summary>
/// <param name="Type">Type of the arrows.</param>
/// <param name="Level">Level of the arrows.</param>
/// <param name="Amount">Number of arrows, or -1 for an unlimited supply.</param>
public readonly record struct QuiverEntry(ArrowheadType Type, int Level, int Amount);
