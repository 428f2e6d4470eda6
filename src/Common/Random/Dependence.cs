namespace Morvek.Common;

/// <summary>The curve of <see cref="Rnd.RandomNonLinear"/>.</summary>
public enum Dependence { Square = 0, Circle = 1 }
