namespace Kelthorn.Arrows;

/// <summary>Type, level and number of arrows that an archer takes into a battle.</summary>
/// <param name="Type">Arrow type.</param>
/// <param name="Level">Arrow level.</param>
/// <param name="Amount">Number of arrows, or -1 for an unlimited supply.</param>
public readonly record struct QuiverEntry(ArrowheadType Type, int Level, int Amount);
