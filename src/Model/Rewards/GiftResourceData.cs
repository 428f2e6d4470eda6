namespace Kelthorn.Rewards;

/// <summary>A card out of a gift.</summary>
/// <param name="Value">How many.</param>
public sealed record GiftResourceData(ResourceType Type, RarityType Rarity, int Value)
{
    public IRewardItem ToRewardData() => new ResourceRewardData(Type, Value, Rarity) { Source = ResourceGainSource.GiftOpen };
}
