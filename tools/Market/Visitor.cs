using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Tools.Market;

/// <summary>A simulated mid-game player with plenty of money who buys one item per visit to the shop.</summary>
internal sealed class Visitor
{
    /// <summary>Level of all the player's arrows and equipment.</summary>
    public const int Level = 5;

    /// <summary>The highest arena that the player has reached.</summary>
    public const int Arena = 4;

    /// <summary>How much of each currency the player starts with.</summary>
    private const int StartBalance = 1_000_000_000;

    public Visitor()
    {
        for (int arena = 1; arena <= Arena; arena++) ProfileManager.OpenArena(arena);
        foreach (var arrow in Upgrade.Arrows) ProfileManager.SetArrowLevel(arrow.Arrow, Level);
        foreach (var gear in SettingsProvider.GetUpgradeSettings().NonArrowUpgrades) ProfileManager.SetUpgradeItemLevel(gear.Type, Level);
        foreach (var currency in new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust })
            ProfileManager.SetResource(currency, StartBalance, ResourceGainSource.CheatPanel);
    }

    /// <summary>Number of items bought so far.</summary>
    public int PurchaseCount { get; private set; }

    /// <summary>Buys a random shop item and checks that exactly its price is deducted.</summary>
    public void Buy(ISet<string> faults)
    {
        var lots = ShopState.Stalls
            .SelectMany(static stall => stall.GetLots())
            .Where(static lot => lot is { IsActive: true, Payment: not null })
            .ToList();
        var lot = lots.GetRandomElement()!;
        int oldBalance = ProfileManager.GetResource(lot.Payment!.Value);
        if (lot.Purchase() is null || ProfileManager.GetResource(lot.Payment.Value) != oldBalance - lot.Cost)
            faults.Add($"{lot.Id} didn't cost {lot.Price} {lot.Currency}");
        PurchaseCount++;
    }
}
