using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Tools.Economy.Model;

namespace Kelthorn.Tools.Market;

/// <summary>Takes all that is free, and compares it with what the economy's model counts on.</summary>
internal sealed class FreeTrial
{
    private const double MostDifference = 0.1;

    private readonly TimedStall stall;
    private readonly ISet<string> faults;
    private readonly Dictionary<string, int> found = Stalls.Free.ToDictionary(static item => item.Type, static _ => 0);
    private int periods;

    public FreeTrial(IEnumerable<TimedStall> stalls, ISet<string> faults)
    {
        (stall, this.faults) = (stalls.First(static stall => stall.Section.SectionType == PriceCurrency.Free), faults);
        stall.SectionReset += () => periods++;
    }

    public void TakeAll()
    {
        foreach (var lot in stall.GetLots().Where(static lot => lot.IsActive))
        {
            if (lot.Purchase() is not [{ Item: var item }]) faults.Add($"{lot.Id} is free but gave nothing");
            else found[item is ResourceRewardData { Rarity: not RarityType.NoType } ? $"{item.Rarity}Res" : lot.LotContent] += item.Count;
            if (lot.Purchase() is not null) faults.Add($"{lot.Id} could be taken twice");
        }
    }

    /// <returns>Whether the model is right.</returns>
    public bool Print()
    {
        bool isRight = true;
        double rounds = (double)periods * Stalls.FreeLots / Stalls.Free.Sum(static item => item.Quota / item.Lot);
        Console.WriteLine($"{"free in " + periods + " periods",-26}{"model",10}{"shop",10}");
        foreach (var item in Stalls.Free)
        {
            double expected = rounds * item.Quota * Worth(item.Type);
            bool isClose = Math.Abs(found[item.Type] - expected) <= MostDifference * expected + item.Quota * Worth(item.Type);    // of the last round any part may be missing
            isRight &= isClose;
            Console.WriteLine($"{item.Type,-26}{expected,10:0}{found[item.Type],10}{(isClose ? "" : "  NOT AS THE MODEL SAYS")}");
        }
        return isRight;
    }

    private static double Worth(string type) => Enum.TryParse<ResourceType>(type, out var currency) ? Adverts.Multiplier(currency, Visitor.Arena)
        : type.EndsWith("Res", StringComparison.Ordinal) ? Stalls.FreeCards(Enum.Parse<RarityType>(type[..^"Res".Length]), Visitor.Level) : 1;
}
