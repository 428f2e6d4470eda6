using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Tools.Odds;

/// <summary>
/// Opens many gifts of one type and checks that each contains at least what its popup shows. Coins can replace upgrade cards that the
/// player can't use.
/// </summary>
internal sealed class GiftTrial(GiftSettings gift)
{
    /// <summary>
    /// How many coins fewer than expected a gift may contain, because the coin value of replaced upgrade cards is rounded.
    /// </summary>
    private const int Rounding = 5;

    /// <summary>Total number of upgrade cards promised by the gift popups, and actually found in the gifts.</summary>
    private long promisedMaterials, foundMaterials;

    private int openings;

    /// <summary>Number of gifts that contained less than promised, and number of gifts with cards that the player can't use.</summary>
    private int poorGifts, uselessGifts;

    /// <summary>Opens one gift and checks its contents.</summary>
    /// <param name="arena">The arena in which the gift was won.</param>
    public void Open(int arena)
    {
        var cards = gift.GetReward(ProfileManager.Profile, arena);
        var guaranteed = gift.GetGuaranteedControlledResources();
        int promisedCount = gift.CountMaterials() + gift.GetArenaResourceBonus(arena);
        int materialCount = CountMaterials(cards);

        int coins = cards.Where(static card => card.Type == ResourceType.Coins).Sum(static card => card.Value);
        bool isPaid = coins >= GetMinCoins(promisedCount - materialCount)
            && cards.All(static card => card.Value > 0)
            && guaranteed.All(extra => cards.Any(card => card.Type == extra.Type && card.Value >= extra.Value))
            && gift.RaritySetting.All(rule => cards.Count(card => card.Rarity == rule.Key) >= Math.Min(1, rule.Value.ResourceCard));

        openings++;
        promisedMaterials += promisedCount;
        foundMaterials += materialCount;
        if (!isPaid) poorGifts++;
        if (cards.Any(static card => card.Type > ResourceType.Dust && !Upgrade.IsUsable(card.Type))) uselessGifts++;
    }

    /// <summary>Prints the results and returns whether every gift contained what it promised, without any unusable cards.</summary>
    public bool Print()
    {
        string remarks = "";
        if (foundMaterials < promisedMaterials) remarks += "  the rest in coins";
        if (poorGifts > 0) remarks += $"  {poorGifts} WITH TOO LITTLE";
        if (uselessGifts > 0) remarks += $"  {uselessGifts} WITH USELESS CARDS";
        Console.WriteLine(
            $"{gift.Name,-18}{"materials",-16}{(double)promisedMaterials / openings,10:0.00}{(double)foundMaterials / openings,10:0.00}{remarks}");
        return poorGifts + uselessGifts == 0;
    }

    /// <summary>Returns the minimum number of coins that must replace the given number of missing upgrade cards.</summary>
    private static int GetMinCoins(int materials)
    {
        if (materials <= 0) return 0;

        // Assume that the cheapest cards were replaced. If no card can be replaced, no number of coins is enough.
        return SettingsProvider.GetResourceSettings().Resources
            .Where(static card => Upgrade.Find(card.Resource) is not null)
            .Select(card => Upgrade.ConvertIfMaxed(card.Resource, materials))
            .Where(static coins => coins.Kind == ResourceType.Coins)
            .Select(static coins => coins.Amount - Rounding)
            .DefaultIfEmpty(int.MaxValue)
            .Min();
    }

    /// <summary>Returns the total number of upgrade cards in a gift's rewards.</summary>
    private static int CountMaterials(IEnumerable<GiftResourceData> cards) =>
        cards.Where(static card => card.Type > ResourceType.Dust).Sum(static card => card.Value);
}
