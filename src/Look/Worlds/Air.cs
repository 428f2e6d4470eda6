namespace Kelthorn.Look;

/// <summary>
/// How much is in the air when it is calm and in full wind, how fast it falls (below 0: rises), how fast a full wind carries it, and how
/// large it is.
/// </summary>
public sealed record Air(int Calm, int Full, float Fall, float Carry, float Small, float Large);
