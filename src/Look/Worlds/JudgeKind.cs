namespace Kelthorn.Look;

/// <summary>Characters that hold up a score after a headshot.</summary>
public enum JudgeKind { Penguin, Dragon, Monster, Fish }
