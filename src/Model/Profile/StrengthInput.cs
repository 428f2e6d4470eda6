using Kelthorn.Arrows;

namespace Kelthorn.Profile;

/// <summary>What makes a player strong, whoever he is.</summary>
public readonly record struct StrengthInput(int HeartLevel, int ShieldLevel, int BowLevel, IReadOnlyDictionary<ArrowheadType, int> ArrowLevels);
