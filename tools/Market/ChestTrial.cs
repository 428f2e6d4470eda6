using Kelthorn.Rewards;
using Kelthorn.Shop;

namespace Kelthorn.Tools.Market;

/// <summary>Checks that the shop offers each chest type as often as its settings specify.</summary>
internal sealed class ChestTrial
{
    private readonly ChestSectionSettings settings;

    /// <summary>Number of restocks that included each chest type.</summary>
    private readonly Dictionary<ChestType, int> periodsByChest = [];
    private int periods;

    public ChestTrial(IEnumerable<TimedStall> stalls)
    {
        var stall = stalls.First(static stall => ((DynamicShopSection)stall.Section).Settings.Record is ChestSectionSettings);
        settings = (ChestSectionSettings)((DynamicShopSection)stall.Section).Settings.Record;
        stall.SectionReset += () =>
        {
            periods++;
            foreach (var chest in ShopState.GetCurrentChestSectionChests()) periodsByChest[chest] = periodsByChest.GetValueOrDefault(chest) + 1;
        };
    }

    /// <summary>Prints the results and returns whether every chest type was offered as often as expected.</summary>
    public bool Print()
    {
        bool isCorrect = true;
        Console.WriteLine($"{"chests in " + periods + " periods",-26}{"expected",10}{"actual",10}");
        int totalWeight = settings.Chests.Sum(static lot => lot.AmountForRandom);
        foreach (var lot in settings.Chests)
        {
            double expected = (double)periods * lot.AmountForRandom * settings.NumOfLotsInSection / totalWeight;
            int sold = periodsByChest.GetValueOrDefault(lot.ChestSettings.Record.Type);

            // The last cycle may be incomplete.
            bool isClose = Math.Abs(sold - expected) <= lot.AmountForRandom;
            isCorrect &= isClose;
            Console.WriteLine($"{lot.ChestSettings.Record.Type,-26}{expected,10:0}{sold,10}{(isClose ? "" : "  WRONG FREQUENCY")}");
        }
        return isCorrect;
    }
}
