namespace Kelthorn.Look;

/// <summary>Characters that can appear after a headshot to hold up a score.</summary>
public enum JudgeKind { Penguin, Dragon, Monster, Fish }
