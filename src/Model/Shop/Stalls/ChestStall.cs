using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Sells a few kinds of chests at a time. Which ones is drawn for many periods ahead, so that each kind comes as often as its weight says, never twice at once, and
/// the player can be told when.
/// </summary>
internal sealed class ChestStall(DynamicShopSection section, ChestSectionSettings settings) : TimedStall(section)
{
    private const int MaxTries = 100;

    public IReadOnlyList<ChestType> Sold { get; } = [.. settings.Chests.Select(static lot => lot.ChestSettings.Record.Type)];

    public IReadOnlyList<ChestType> Current
    {
        get
        {
            CheckTimer();
            if (!IsFitting) DrawPeriods();
            return Data.ChestSectionsStack.Peek();
        }
    }

    protected override DateTime LastReset { get => Data.ChestSectionLastReset; set => Data.ChestSectionLastReset = value; }

    /// <summary>False once the settings have changed.</summary>
    private bool IsFitting => Data.ChestSectionsStack is { Count: > 0 } periods && periods.Peek().Length == settings.NumOfLotsInSection && periods.All(period => period.All(Sold.Contains));

    public override IReadOnlyList<ShopLot> GetLots() => [.. Current.Select(static chest => ChestShopLot.Of(chest))];

    /// <summary>Until it is for sale; if it is, until it no longer is. If no period has it, until others are drawn.</summary>
    public TimeSpan GetTimeLeft(ChestType chest)
    {
        if (!Sold.Contains(chest)) return TimeSpan.Zero;
        if (Current.Contains(chest)) return TimeLeft;
        return TimeLeft + Data.ChestSectionsStack.Skip(1).TakeWhile(period => !period.Contains(chest)).Count() * Period;
    }

    private protected override void DrawLots()
    {
        if (IsFitting) Data.ChestSectionsStack.Pop();
        if (!IsFitting) DrawPeriods();
    }

    private void DrawPeriods()
    {
        for (int i = 0; i < MaxTries; i++)
        {
            if (Arrange() is not { } periods) continue;
            Data.ChestSectionsStack = new(periods);
            return;
        }
        // The settings allow no arrangement: all take their turns.
        Data.ChestSectionsStack = new(Sold.Select((_, first) => Enumerable.Range(first, settings.NumOfLotsInSection).Select(i => Sold[i % Sold.Count]).ToArray()));
    }

    /// <summary>Those that come most often are placed first, each into so many periods. Null if one finds no room.</summary>
    private List<ChestType[]>? Arrange()
    {
        int places = settings.NumOfLotsInSection;
        List<List<ChestType>> periods = [.. Enumerable.Range(0, settings.Chests.Sum(static lot => lot.AmountForRandom) / places).Select(static _ => new List<ChestType>())];
        foreach (var lot in settings.Chests.OrderByDescending(static lot => lot.AmountForRandom))
        {
            var chest = lot.ChestSettings.Record.Type;
            for (int i = 0; i < lot.AmountForRandom; i++)
            {
                if (periods.FindAll(period => period.Count < places && !period.Contains(chest)).GetRandomElement() is not { } free) return null;
                free.Add(chest);
            }
        }
        return periods.Count == 0 ? null : periods.ConvertAll(static period => period.ToArray());
    }
}
