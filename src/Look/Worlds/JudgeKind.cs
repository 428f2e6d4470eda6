namespace Kelthorn.Look;

/// <summary>Characters that hold up the score for a headshot.</summary>
public enum JudgeKind { Penguin, Dragon, Monster, Fish }
