namespace Kelthorn.Level;

/// <summary>Steps that a moving obstacle repeats for each point of its route: move there, rotate, then wait.</summary>
public enum PivotStepType { Transition = 0, Rotation = 1, Delay = 2 }
