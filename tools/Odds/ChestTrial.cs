using Kelthorn.Customization;
using Kelthorn.Rewards;

namespace Kelthorn.Tools.Odds;

/// <summary>Opens chests of one kind and remembers what the page of this kind had promised before each.</summary>
internal sealed class ChestTrial(ChestSettings chest)
{
    private const double MostDeviations = 4;

    private readonly SortedDictionary<RarityType, (Tally Things, Tally Dust)> tallies = [];
    private long found;
    private int openings, wrong;

    public void Open()
    {
        var chances = chest.GetChances();
        var cards = chest.GetReward();
        openings++;
        found += cards.Length;
        if (cards.Length != chest.DisplayedCardNumber) wrong++;
        foreach (var (rarity, chance) in chances)
        {
            if (!tallies.TryGetValue(rarity, out var tally)) tallies[rarity] = tally = (new(), new());
            tally.Things.Add(chance.Item, cards.Any(card => card.Item.Rarity == rarity && card.Item is not DustItemData));
            tally.Dust.Add(chance.Dust, cards.Any(card => card.Item.Rarity == rarity && card.Item is DustItemData));
        }
        foreach (var card in cards)
            if (card.Item.BaseState is { } state) state.Unlocked = true;
    }

    /// <returns>Whether all promises were kept.</returns>
    public bool Print()
    {
        bool isTrue = wrong == 0;
        Console.WriteLine($"{chest.Name,-18}{"cards",-16}{chest.DisplayedCardNumber,10}{(double)found / openings,10:0.00}{(isTrue ? "" : $"  {wrong} WRONG")}");
        foreach (var (rarity, (things, dust)) in tallies)
        {
            Print($"{rarity}", things);
            Print($"{rarity} dust", dust);
        }
        return isTrue;

        void Print(string name, Tally tally)
        {
            bool isKept = tally.Deviation <= MostDeviations;
            isTrue &= isKept;
            if (tally.Promised + tally.Found == 0) return;
            Console.WriteLine($"{chest.Name,-18}{name,-16}{tally.Promised,10:P2}{tally.Found,10:P2}{tally.Deviation,6:0.0}{(isKept ? "" : "  NOT TRUE")}");
        }
    }
}
