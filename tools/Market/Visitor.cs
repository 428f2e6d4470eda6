using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Tools.Market;

/// <summary>A player who is rich and in the middle of the game, and buys a thing at each visit.</summary>
internal sealed class Visitor
{
    public const int Level = 5, Arena = 4;

    private const int Riches = 1_000_000_000;

    public Visitor()
    {
        for (int arena = 1; arena <= Arena; arena++) ProfileManager.OpenArena(arena);
        foreach (var arrow in Upgrade.Arrows) ProfileManager.SetArrowLevel(arrow.Arrow, Level);
        foreach (var gear in SettingsProvider.GetUpgradeSettings().NonArrowUpgrades) ProfileManager.SetUpgradeItemLevel(gear.Type, Level);
        foreach (var currency in new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust }) ProfileManager.SetResource(currency, Riches, ResourceGainSource.CheatPanel);
    }

    public int Bought { get; private set; }

    public void Buy(ISet<string> faults)
    {
        var lots = ShopState.Stalls.SelectMany(static stall => stall.GetLots()).Where(static lot => lot is { IsActive: true, Payment: not null }).ToList();
        var lot = lots.GetRandomElement()!;
        int before = ProfileManager.GetResource(lot.Payment!.Value);
        if (lot.Purchase() is null || ProfileManager.GetResource(lot.Payment.Value) != before - lot.Cost) faults.Add($"{lot.Id} did not cost {lot.Price} {lot.Currency}");
        Bought++;
    }
}
