namespace Kelthorn.Tools.Duels;

/// <summary>Shares out what battles differ in: seeds in a row take turns, so that a series has as many of each.</summary>
internal struct Rota(int seed)
{
    private uint left = (uint)seed;

    public T Next<T>(IReadOnlyList<T> all)
    {
        (left, uint at) = Math.DivRem(left, (uint)all.Count);
        return all[(int)at];
    }
}
