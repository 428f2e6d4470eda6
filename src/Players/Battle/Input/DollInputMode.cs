namespace Kelthorn.Battle;

/// <summary>Input mode for battles against a training dummy. Unlike in a duel, the player's turn doesn't end when time runs out.</summary>
public sealed class DollInputMode(ArcherInputController controller) : TurnInputMode(controller);
