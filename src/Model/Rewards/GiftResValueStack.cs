using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// Pre-generated resource amounts for the next gift cards of one rarity. Their total is fixed, which evens out luck over several gifts.
/// </summary>
public sealed class GiftResValueStack
{
    public int[] Stack { get; set; } = [];

    /// <summary>Index of the next amount in <see cref="Stack"/>.</summary>
    public int Counter { get; set; }

    /// <summary>Returns the resource amount for the next card. Generates new amounts once all have been used.</summary>
    /// <param name="stacks">The player's stacks, keyed by gift type and indexed by rarity.</param>
    /// <param name="gift">Key of the gift type in <paramref name="stacks"/>.</param>
    /// <param name="rarity">Rarity of the card.</param>
    /// <param name="size">Number of amounts to generate at once.</param>
    /// <param name="total">Total of these amounts.</param>
    /// <param name="range">Minimum and maximum amount for a single card.</param>
    internal static int Take(Dictionary<string, GiftResValueStack[]> stacks, string gift, RarityType rarity, int size, int total, ValueData range)
    {
        if (!stacks.TryGetValue(gift, out var rarityStacks))
            stacks[gift] = rarityStacks = [.. Enumerable.Range(0, (int)RarityType.LastElement).Select(static _ => new GiftResValueStack())];

        var stack = rarityStacks[(int)rarity];
        if (stack.Counter >= stack.Stack.Length)
        {
            stack.Stack = DrawAmounts(size, total, range);
            stack.Counter = 0;
        }
        return stack.Stack[stack.Counter++];
    }

    /// <summary>Divides a total evenly between several cards, then moves random amounts between them within the allowed range.</summary>
    private static int[] DrawAmounts(int size, int total, ValueData range)
    {
        int[] amounts = [.. Enumerable.Range(0, size).Select(i => total / size + (i < total % size ? 1 : 0))];
        for (int from = 0; from < size && size > 1; from++)
        {
            int to = Rnd.Random(0, size, except: from);
            int maxMoved = Math.Min(amounts[from] - range.Min, range.Max - amounts[to]);
            if (maxMoved <= 0) continue;
            int moved = Rnd.Random(1, maxMoved + 1);
            amounts[from] -= moved;
            amounts[to] += moved;
        }
        return amounts;
    }
}
