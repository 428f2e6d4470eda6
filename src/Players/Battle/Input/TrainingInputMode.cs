namespace Kelthorn.Battle;

/// <summary>Practice, without a clock.</summary>
public sealed class TrainingInputMode(ArcherInputController controller) : TurnInputMode(controller);
