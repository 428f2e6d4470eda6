namespace Kelthorn.Battle;

/// <summary>Cycles through the numbers of all animation variants, in a shuffled order that stays the same in every cycle.</summary>
public sealed class VariantCycle
{
    private readonly int[] order;
    private int cursor = -1;

    /// <param name="random">Random generator that determines the order.</param>
    /// <param name="count">Number of variants. They are numbered from 1.</param>
    public VariantCycle(Random random, int count)
    {
        order = [.. Enumerable.Range(1, count)];
        random.Shuffle(order);
    }

    public int Next() => order[cursor = (cursor + 1) % order.Length];
}
