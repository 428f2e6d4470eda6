namespace Kelthorn.Battle;

/// <summary>Input mode for battles against a training dummy. Unlike in a duel, the turn continues after time has run out.</summary>
public sealed class DollInputMode(ArcherInputController controller) : TurnInputMode(controller);
