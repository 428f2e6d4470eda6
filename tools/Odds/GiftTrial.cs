using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Tools.Odds;

/// <summary>Opens gifts of one kind and sees that each pays at least what its popup shows.</summary>
internal sealed class GiftTrial(GiftSettings gift)
{
    private long promised, paid;
    private int openings, poor;

    /// <param name="arena">In which it was won.</param>
    public void Open(int arena)
    {
        var cards = gift.GetReward(ProfileManager.Profile, arena);
        var sure = gift.GetGuaranteedControlledResources();
        int wanted = gift.CountMaterials() + gift.GetArenaResourceBonus(arena), pieces = Count(cards);
        bool isPaid = pieces >= wanted && cards.All(static card => card.Value > 0)
            && sure.All(extra => cards.Any(card => card.Type == extra.Type && card.Value >= extra.Value))
            && gift.RaritySetting.All(rule => cards.Count(card => card.Rarity == rule.Key) >= rule.Value.ResourceCard);
        openings++;
        promised += wanted;
        paid += pieces;
        if (!isPaid) poor++;
    }

    /// <returns>Whether all promises were kept.</returns>
    public bool Print()
    {
        Console.WriteLine($"{gift.Name,-18}{"pieces",-16}{(double)promised / openings,10:0.00}{(double)paid / openings,10:0.00}{(poor == 0 ? "" : $"  {poor} TOO POOR")}");
        return poor == 0;
    }

    private static int Count(IEnumerable<GiftResourceData> cards) => cards.Where(static card => card.Type > ResourceType.Dust).Sum(static card => card.Value);
}
