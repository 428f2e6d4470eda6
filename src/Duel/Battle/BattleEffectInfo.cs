using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>One effect, as its tip explains it.</summary>
/// <param name="Icon">Its sign.</param>
/// <param name="Text">With places for the turns and the value.</param>
/// <param name="TurnsLeft">How long it lasts.</param>
/// <param name="Value">Damage or health in a turn, 0 for none.</param>
public readonly record struct BattleEffectInfo(EffectSign Icon, string Text, int TurnsLeft, float Value);
