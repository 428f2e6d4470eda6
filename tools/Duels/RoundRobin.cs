namespace Kelthorn.Tools.Duels;

/// <summary>
/// Chooses options in turn rather than at random. A series of consecutive seeds therefore uses all combinations equally often.
/// </summary>
internal struct RoundRobin(int seed)
{
    private uint remainder = (uint)seed;

    /// <summary>Returns one of several options. Call this once for each property that varies, always in the same order.</summary>
    public T Next<T>(IReadOnlyList<T> options)
    {
        (remainder, uint at) = Math.DivRem(remainder, (uint)options.Count);
        return options[(int)at];
    }
}
