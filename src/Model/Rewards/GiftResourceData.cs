using Kelthorn.Progression;

namespace Kelthorn.Rewards;

/// <summary>A card out of a gift.</summary>
/// <param name="Value">How many.</param>
public sealed record GiftResourceData(ResourceType Type, RarityType Rarity, int Value)
{
    /// <summary>What the player gets for a card that was drawn.</summary>
    internal static GiftResourceData Of(ResourceType drawn, RarityType rarity, int value)
    {
        var (type, amount) = Upgrade.GetUseful(drawn, value);
        return new(type, rarity, amount);
    }

    public IRewardItem ToRewardData(ResourceGainSource source = ResourceGainSource.GiftOpen) => new ResourceRewardData(Type, Value, Rarity) { Source = source };
}
