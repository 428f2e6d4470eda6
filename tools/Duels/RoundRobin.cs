namespace Kelthorn.Tools.Duels;

/// <summary>Picks options in turn rather than at random, so a series of consecutive seeds covers all combinations equally.</summary>
internal struct RoundRobin(int seed)
{
    private uint remainder = (uint)seed;

    /// <summary>Returns one of the options. Call this once for each property that varies, always in the same order.</summary>
    public T Next<T>(IReadOnlyList<T> options)
    {
        (remainder, uint at) = Math.DivRem(remainder, (uint)options.Count);
        return options[(int)at];
    }
}
