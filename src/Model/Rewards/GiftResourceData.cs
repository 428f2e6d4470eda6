namespace Kelthorn.Rewards;

/// <summary>A card out of a gift.</summary>
/// <param name="Value">How many.</param>
public sealed record GiftResourceData(ResourceType Type, RarityType Rarity, int Value)
{
    public IRewardItem ToRewardData(ResourceGainSource source = ResourceGainSource.GiftOpen) => new ResourceRewardData(Type, Value, Rarity) { Source = source };
}
