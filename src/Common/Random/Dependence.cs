namespace Morvek.Common;

/// <summary>
/// Distribution of the numbers from <see cref="Rnd.RandomNonLinear"/>. Both favour low numbers, <c>Circle</c> more strongly.
/// </summary>
public enum Dependence { Square = 0, Circle = 1 }
