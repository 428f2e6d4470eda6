namespace Kelthorn.Engine;

/// <summary>How a curve goes on before its first and after its last key.</summary>
public enum CurveEnd { Hold, Repeat, Swing }
