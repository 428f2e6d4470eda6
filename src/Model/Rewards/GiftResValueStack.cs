using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Amounts that the next gifts of a kind will hold, so that many gifts together are fair.</summary>
public sealed class GiftResValueStack
{
    public int[] Stack { get; set; } = [];

    /// <summary>The next one.</summary>
    public int Counter { get; set; }

    /// <summary>The next amount for a card of this rarity. Once all are taken there are new ones.</summary>
    /// <param name="gift">What the player's stacks call this kind.</param>
    /// <param name="size">So many cards ...</param>
    /// <param name="total">... hold this together.</param>
    internal static int Take(Dictionary<string, GiftResValueStack[]> stacks, string gift, RarityType rarity, int size, int total, ValueData range)
    {
        if (!stacks.TryGetValue(gift, out var kind)) stacks[gift] = kind = [.. Enumerable.Range(0, (int)RarityType.LastElement).Select(static _ => new GiftResValueStack())];
        var stack = kind[(int)rarity];
        if (stack.Counter >= stack.Stack.Length) (stack.Stack, stack.Counter) = (Fill(size, total, range), 0);
        return stack.Stack[stack.Counter++];
    }

    /// <summary>Even at first; then each gives a part of what it has to another.</summary>
    private static int[] Fill(int size, int total, ValueData range)
    {
        int[] amounts = [.. Enumerable.Range(0, size).Select(i => total / size + (i < total % size ? 1 : 0))];
        for (int from = 0; from < size && size > 1; from++)
        {
            int to = Rnd.Random(0, size, except: from), most = Math.Min(amounts[from] - range.Min, range.Max - amounts[to]);
            if (most <= 0) continue;
            int moved = Rnd.Random(1, most + 1);
            amounts[from] -= moved;
            amounts[to] += moved;
        }
        return amounts;
    }
}
