namespace Kelthorn.Battle;

/// <summary>The tutorial: nobody is hurried, and a turn that takes too long just goes on.</summary>
public sealed class DollInputMode(ArcherInputController controller) : TurnInputMode(controller);
