namespace Morvek.Common;

/// <summary>
/// Probability distribution used by <see cref="Rnd.RandomNonLinear"/>. Both options favour low numbers, <c>Circle</c> more strongly.
/// </summary>
public enum Dependence { Square = 0, Circle = 1 }
