namespace Kelthorn.Arrows;

/// <summary>What an archer takes into a battle of one kind of arrow.</summary>
/// <param name="Amount">-1 for as many as he likes.</param>
public readonly record struct QuiverEntry(ArrowheadType Type, int Level, int Amount);
