using Kelthorn.Arrows;

namespace Kelthorn.Profile;

/// <summary>Item levels from which a player's strength is calculated.</summary>
public readonly record struct StrengthInput(int HeartLevel, int ShieldLevel, int BowLevel, IReadOnlyDictionary<ArrowheadType, int> ArrowLevels);
