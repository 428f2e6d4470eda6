namespace Kelthorn.Battle;

/// <summary>Input mode for training, which has no time limit.</summary>
public sealed class TrainingInputMode(ArcherInputController controller) : TurnInputMode(controller);
