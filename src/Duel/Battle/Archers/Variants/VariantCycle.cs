using Kelthorn.App;

namespace Kelthorn.Battle;

/// <summary>The numbers from 1 up in an order of chance, again and again.</summary>
public sealed class VariantCycle
{
    private readonly int[] order;
    private int cursor = -1;

    public VariantCycle(int count)
    {
        order = [.. Enumerable.Range(1, count)];
        order.Shuffle();
    }

    public int Next() => order[cursor = (cursor + 1) % order.Length];
}
