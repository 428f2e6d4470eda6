namespace Kelthorn.Engine;

/// <summary>
/// How a <see cref="Curve"/> continues beyond its first and last keys: it holds the end value, repeats, or alternates between forwards and
/// backwards.
/// </summary>
public enum CurveEnd { Hold, Repeat, Swing }
