using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Tools.Economy.Model;

namespace Kelthorn.Tools.Market;

/// <summary>Claims everything in the shop's free section and compares the totals with the economy model.</summary>
internal sealed class FreeSectionTrial
{
    /// <summary>Maximum difference from the model, as a fraction of the expected amount.</summary>
    private const double MaxDifference = 0.1;

    private readonly TimedStall stall;
    private readonly ISet<string> faults;

    /// <summary>Total amount claimed so far, by item type. Covers all types in <see cref="ShopSections.FreeItems"/>.</summary>
    private readonly Dictionary<string, int> claimedAmounts = ShopSections.FreeItems.ToDictionary(static item => item.Type, static _ => 0);
    private int periods;

    public FreeSectionTrial(IEnumerable<TimedStall> stalls, ISet<string> faults)
    {
        stall = stalls.First(static stall => stall.Section.SectionType == PriceCurrency.Free);
        this.faults = faults;
        stall.SectionReset += () => periods++;
    }

    /// <summary>Claims every available free item and checks that none can be claimed twice.</summary>
    public void ClaimAll()
    {
        foreach (var lot in stall.GetLots().Where(static lot => lot.IsActive))
        {
            if (lot.Purchase() is not [{ Item: var item }])
            {
                faults.Add($"{lot.Id} is free but didn't give exactly one reward");
            }
            else
            {
                // The model counts upgrade cards by rarity.
                string type = item is ResourceRewardData { Rarity: not RarityType.NoType } ? $"{item.Rarity}Res" : lot.LotContent;
                claimedAmounts[type] += item.Count;
            }

            if (lot.Purchase() is not null) faults.Add($"{lot.Id} could be claimed twice");
        }
    }

    /// <summary>Prints the results and returns whether they match the economy model.</summary>
    public bool Print()
    {
        bool isCorrect = true;
        double cycles = (double)periods * ShopSections.FreeLotCount / ShopSections.FreeItems.Sum(static item => item.MaxPerCycle / item.LotAmount);
        Console.WriteLine($"{"free in " + periods + " periods",-26}{"model",10}{"actual",10}");
        foreach (var item in ShopSections.FreeItems)
        {
            double expected = cycles * item.MaxPerCycle * GetAmountPerUnit(item.Type);

            // The last cycle may be incomplete.
            double tolerance = MaxDifference * expected + item.MaxPerCycle * GetAmountPerUnit(item.Type);
            bool isClose = Math.Abs(claimedAmounts[item.Type] - expected) <= tolerance;
            isCorrect &= isClose;
            Console.WriteLine($"{item.Type,-26}{expected,10:0}{claimedAmounts[item.Type],10}{(isClose ? "" : "  DIFFERS FROM THE MODEL")}");
        }
        return isCorrect;
    }

    /// <summary>
    /// Returns how much the player receives in the shop for each unit of an item that the economy model counts. For currencies, this
    /// depends on the player's arena, and for upgrade cards, on the level of the equipment.
    /// </summary>
    private static double GetAmountPerUnit(string type)
    {
        if (Enum.TryParse<ResourceType>(type, out var currency)) return Adverts.Multiplier(currency, Visitor.Arena);
        if (!type.EndsWith("Res", StringComparison.Ordinal)) return 1;
        return ShopSections.CardsPerFreeLot(Enum.Parse<RarityType>(type[..^"Res".Length]), Visitor.Level);
    }
}
