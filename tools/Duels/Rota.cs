namespace Kelthorn.Tools.Duels;

/// <summary>
/// Chooses options in turn rather than at random. A series of consecutive seeds therefore uses all combinations equally often.
/// </summary>
internal struct Rota(int seed)
{
    private uint left = (uint)seed;

    /// <summary>Returns one of several options. Call this once for each property that varies, always in the same order.</summary>
    public T Next<T>(IReadOnlyList<T> all)
    {
        (left, uint at) = Math.DivRem(left, (uint)all.Count);
        return all[(int)at];
    }
}
