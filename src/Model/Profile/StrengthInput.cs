using Kelthorn.Arrows;

namespace Kelthorn.Profile;

/// <summary>The item levels that determine a player's strength.</summary>
public readonly record struct StrengthInput(int HeartLevel, int ShieldLevel, int BowLevel, IReadOnlyDictionary<ArrowheadType, int> ArrowLevels);
