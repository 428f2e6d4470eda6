using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>The shop section that sells chests. Plans many restocks ahead, so that the player can see when a chest will return.</summary>
internal sealed class ChestStall(DynamicShopSection section, ChestSectionSettings settings) : TimedStall(section)
{
    /// <summary>Maximum number of attempts to generate a random restock plan that fits the settings.</summary>
    private const int MaxTries = 100;

    /// <summary>All chests that the section ever sells.</summary>
    public IReadOnlyList<ChestType> SoldChests { get; } = [.. settings.Chests.Select(static lot => lot.ChestSettings.Record.Type)];

    /// <summary>The chests that are currently for sale. Reading this property replaces expired ones first.</summary>
    public IReadOnlyList<ChestType> CurrentChests
    {
        get
        {
            CheckTimer();
            if (!IsPlanValid) PlanPeriods();
            return Data.ChestSectionsStack.Peek();
        }
    }

    protected override DateTime LastReset { get => Data.ChestSectionLastReset; set => Data.ChestSectionLastReset = value; }

    /// <summary>
    /// Whether the planned restocks match the settings. False if an update has changed the settings, or if nothing is planned.
    /// </summary>
    private bool IsPlanValid => Data.ChestSectionsStack is { Count: > 0 } periods
        && periods.Peek().Length == settings.NumOfLotsInSection
        && periods.All(period => period.All(SoldChests.Contains));

    public override IReadOnlyList<ShopLot> GetLots() => [.. CurrentChests.Select(static chest => ChestShopLot.Of(chest))];

    /// <summary>
    /// Returns the time until the given chest goes on sale. If it is already on sale, returns the time until the next restock. If the chest
    /// isn't in the current plan, returns the time until the plan ends.
    /// </summary>
    public TimeSpan GetTimeLeft(ChestType chest)
    {
        if (!SoldChests.Contains(chest)) return TimeSpan.Zero;
        if (CurrentChests.Contains(chest)) return TimeLeft;
        return TimeLeft + Data.ChestSectionsStack.Skip(1).TakeWhile(period => !period.Contains(chest)).Count() * Period;
    }

    private protected override void PickLots()
    {
        if (IsPlanValid) Data.ChestSectionsStack.Pop();
        if (!IsPlanValid) PlanPeriods();
    }

    /// <summary>Plans which chests will be for sale after each restock.</summary>
    private void PlanPeriods()
    {
        for (int i = 0; i < MaxTries; i++)
        {
            if (TryPlanPeriods() is not { } periods) continue;
            Data.ChestSectionsStack = new(periods);
            return;
        }

        // No random plan fits the settings. Let all chests take turns instead.
        var turns = SoldChests.Select((_, first) =>
            Enumerable.Range(first, settings.NumOfLotsInSection)
                .Select(i => SoldChests[i % SoldChests.Count])
                .ToArray());
        Data.ChestSectionsStack = new(turns);
    }

    /// <summary>
    /// Tries to create a random plan in which each chest appears as often as the settings say, but never twice at the same time. Places the
    /// most frequent chests first, because they are the hardest to fit in. Returns null if a chest doesn't fit.
    /// </summary>
    private List<ChestType[]>? TryPlanPeriods()
    {
        int lotsPerPeriod = settings.NumOfLotsInSection;
        int periodCount = settings.Chests.Sum(static lot => lot.AmountForRandom) / lotsPerPeriod;
        List<List<ChestType>> periods = [.. Enumerable.Range(0, periodCount).Select(static _ => new List<ChestType>())];

        foreach (var lot in settings.Chests.OrderByDescending(static lot => lot.AmountForRandom))
        {
            var chest = lot.ChestSettings.Record.Type;
            for (int i = 0; i < lot.AmountForRandom; i++)
            {
                var freePeriod = periods.FindAll(period => period.Count < lotsPerPeriod && !period.Contains(chest)).GetRandomElement();
                if (freePeriod is null) return null;
                freePeriod.Add(chest);
            }
        }

        return periods.Count == 0 ? null : periods.ConvertAll(static period => period.ToArray());
    }
}
