namespace Kelthorn.Look;

public enum JudgeKind { Penguin, Dragon, Monster, Fish }
