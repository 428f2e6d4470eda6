namespace Kelthorn.Level;

/// <summary>Steps that a moving obstacle repeats for each point on its route: move to the point, rotate, then wait.</summary>
public enum PivotStepType { Transition = 0, Rotation = 1, Delay = 2 }
