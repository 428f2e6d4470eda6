namespace Kelthorn.Battle;

/// <summary>Input mode for battles against a training dummy. The turn continues even if time runs out.</summary>
public sealed class DollInputMode(ArcherInputController controller) : TurnInputMode(controller);
