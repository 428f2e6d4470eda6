using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Tools.Odds;

/// <summary>Opens gifts of one kind and sees that each pays at least what its popup shows, in materials that the player can use, or in coins.</summary>
internal sealed class GiftTrial(GiftSettings gift)
{
    /// <summary>Coins that may be lacking because those of each card are a whole number.</summary>
    private const int Rounding = 5;

    private long promised, paid;
    private int openings, poor, useless;

    /// <param name="arena">In which it was won.</param>
    public void Open(int arena)
    {
        var cards = gift.GetReward(ProfileManager.Profile, arena);
        var sure = gift.GetGuaranteedControlledResources();
        int wanted = gift.CountMaterials() + gift.GetArenaResourceBonus(arena), pieces = Count(cards);
        bool isPaid = cards.Where(static card => card.Type == ResourceType.Coins).Sum(static card => card.Value) >= GetLeastCoins(wanted - pieces) && cards.All(static card => card.Value > 0)
            && sure.All(extra => cards.Any(card => card.Type == extra.Type && card.Value >= extra.Value))
            && gift.RaritySetting.All(rule => cards.Count(card => card.Rarity == rule.Key) >= Math.Min(1, rule.Value.ResourceCard));
        openings++;
        promised += wanted;
        paid += pieces;
        if (!isPaid) poor++;
        if (cards.Any(static card => card.Type > ResourceType.Dust && !Upgrade.IsWanted(card.Type))) useless++;
    }

    /// <returns>Whether all promises were kept.</returns>
    public bool Print()
    {
        Console.WriteLine($"{gift.Name,-18}{"pieces",-16}{(double)promised / openings,10:0.00}{(double)paid / openings,10:0.00}{(paid < promised ? "  the rest in coins" : "")}{(poor == 0 ? "" : $"  {poor} TOO POOR")}{(useless == 0 ? "" : $"  {useless} WITH USELESS CARDS")}");
        return poor + useless == 0;
    }

    /// <summary>For so many pieces that came in coins: what the cheapest of them bring.</summary>
    private static int GetLeastCoins(int pieces) => pieces <= 0 ? 0 : SettingsProvider.GetResourceSettings().Resources.Where(static card => Upgrade.Find(card.Resource) is not null)
        .Select(card => Upgrade.GetUseful(card.Resource, pieces)).Where(static coins => coins.Kind == ResourceType.Coins).Select(static coins => coins.Amount - Rounding).DefaultIfEmpty(int.MaxValue).Min();

    private static int Count(IEnumerable<GiftResourceData> cards) => cards.Where(static card => card.Type > ResourceType.Dust).Sum(static card => card.Value);
}
