using Kelthorn.Rewards;
using Kelthorn.Shop;

namespace Kelthorn.Tools.Market;

/// <summary>Counts the periods in which each chest is for sale.</summary>
internal sealed class ChestTrial
{
    private readonly ChestSectionSettings settings;
    private readonly Dictionary<ChestType, int> found = [];
    private int periods;

    public ChestTrial(IEnumerable<TimedStall> stalls)
    {
        var stall = stalls.First(static stall => ((DynamicShopSection)stall.Section).Settings.Record is ChestSectionSettings);
        settings = (ChestSectionSettings)((DynamicShopSection)stall.Section).Settings.Record;
        stall.SectionReset += () =>
        {
            periods++;
            foreach (var chest in ShopState.GetCurrentChestSectionChests()) found[chest] = found.GetValueOrDefault(chest) + 1;
        };
    }

    /// <returns>Whether each came as often as its weight says.</returns>
    public bool Print()
    {
        bool isRight = true;
        Console.WriteLine($"{"chests in " + periods + " periods",-26}{"weight",10}{"shop",10}");
        foreach (var lot in settings.Chests)
        {
            double expected = (double)periods * lot.AmountForRandom * settings.NumOfLotsInSection / settings.Chests.Sum(static other => other.AmountForRandom);
            int sold = found.GetValueOrDefault(lot.ChestSettings.Record.Type);
            bool isClose = Math.Abs(sold - expected) <= lot.AmountForRandom;      // the last round may not be over
            isRight &= isClose;
            Console.WriteLine($"{lot.ChestSettings.Record.Type,-26}{expected,10:0}{sold,10}{(isClose ? "" : "  NOT AS OFTEN")}");
        }
        return isRight;
    }
}
