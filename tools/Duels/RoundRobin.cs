namespace Kelthorn.Tools.Duels;

/// <summary>
/// Picks test options based on a seed. Consecutive seeds go through all combinations in turn, so each is tested equally often.
/// </summary>
internal struct RoundRobin(int seed)
{
    private uint remainder = (uint)seed;

    /// <summary>Picks one of the options. Call this once for each property that varies, always in the same order.</summary>
    public T Next<T>(IReadOnlyList<T> options)
    {
        (remainder, uint at) = Math.DivRem(remainder, (uint)options.Count);
        return options[(int)at];
    }
}
