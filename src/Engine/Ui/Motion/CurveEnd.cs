namespace Kelthorn.Engine;

/// <summary>
/// How a <see cref="Curve"/> continues beyond its first and last keys: it keeps its value, repeats, or swings back and forth.
/// </summary>
public enum CurveEnd { Hold, Repeat, Swing }
