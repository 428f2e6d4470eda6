using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Icon and tooltip content for a status effect.</summary>
/// <param name="Icon">The effect's icon.</param>
/// <param name="Text">Localisation key of the tooltip text, which has placeholders for the turns and the value.</param>
/// <param name="TurnsLeft">Number of turns until the effect ends.</param>
/// <param name="Value">Damage or healing per turn, or 0 if there is none.</param>
public readonly record struct BattleEffectInfo(StatusEffectIcon Icon, string Text, int TurnsLeft, float Value);
