namespace Kelthorn.Level;

/// <summary>What happens at a stop of a route, in this order.</summary>
public enum PivotStepType { Transition = 0, Rotation = 1, Delay = 2 }
