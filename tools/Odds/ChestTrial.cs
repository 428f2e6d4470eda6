using Kelthorn.Customization;
using Kelthorn.Rewards;

namespace Kelthorn.Tools.Odds;

/// <summary>Opens many chests of one type and compares their contents with the drop chances shown to players.</summary>
internal sealed class ChestTrial(ChestSettings chest)
{
    /// <summary>Maximum allowed difference between the promised and the actual frequency, in standard deviations.</summary>
    private const double MaxDeviation = 4;

    /// <summary>Promised and actual frequencies of items and dust, by rarity.</summary>
    private readonly SortedDictionary<RarityType, (Tally Items, Tally Dust)> tallies = [];

    /// <summary>Total number of cards in all chests.</summary>
    private long cardCount;

    private int openings;

    /// <summary>Number of chests with more or fewer cards than promised.</summary>
    private int wrongChests;

    /// <summary>
    /// Opens one chest and records its contents. Earlier chests affect the drop chances, so these are read again each time.
    /// </summary>
    public void Open()
    {
        var chances = chest.GetChances();
        var cards = chest.GetReward();
        openings++;
        cardCount += cards.Length;
        if (cards.Length != chest.DisplayedCardNumber) wrongChests++;

        foreach (var (rarity, chance) in chances)
        {
            if (!tallies.TryGetValue(rarity, out var tally)) tallies[rarity] = tally = (new(), new());
            tally.Items.Add(chance.Item, cards.Any(card => card.Item.Rarity == rarity && card.Item is not DustItemData));
            tally.Dust.Add(chance.Dust, cards.Any(card => card.Item.Rarity == rarity && card.Item is DustItemData));
        }

        // The player keeps the items, which affects the next chests.
        foreach (var card in cards)
            if (card.Item.BaseState is { } state) state.Unlocked = true;
    }

    /// <summary>Prints the results and returns whether the contents match the drop chances shown to players.</summary>
    public bool Print()
    {
        bool isCorrect = wrongChests == 0;
        string verdict = isCorrect ? "" : $"  {wrongChests} WRONG";
        Console.WriteLine($"{chest.Name,-18}{"cards",-16}{chest.DisplayedCardNumber,10}{(double)cardCount / openings,10:0.00}{verdict}");

        foreach (var (rarity, (items, dust)) in tallies)
        {
            Print($"{rarity}", items);
            Print($"{rarity} dust", dust);
        }
        return isCorrect;

        void Print(string name, Tally tally)
        {
            bool isKept = tally.Deviation <= MaxDeviation;
            isCorrect &= isKept;
            if (tally.PromisedChance + tally.ActualFrequency == 0) return;
            Console.WriteLine($"{chest.Name,-18}{name,-16}{tally.PromisedChance,10:P2}{tally.ActualFrequency,10:P2}"
                + $"{tally.Deviation,6:0.0}{(isKept ? "" : "  WRONG")}");
        }
    }
}
