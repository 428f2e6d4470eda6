using Kelthorn.Progression;

namespace Kelthorn.Rewards;

/// <summary>A card from a gift. Contains an amount of one resource.</summary>
public sealed record GiftResourceData(ResourceType Type, RarityType Rarity, int Value)
{
    /// <summary>
    /// Creates a card for a randomly selected resource. Replaces upgrade materials with coins if their item is already at its maximum
    /// level.
    /// </summary>
    internal static GiftResourceData Create(ResourceType drawn, RarityType rarity, int value)
    {
        var (type, amount) = Upgrade.ConvertIfMaxed(drawn, value);
        return new(type, rarity, amount);
    }

    public IRewardItem ToRewardData(ResourceGainSource source = ResourceGainSource.GiftOpen) => new ResourceRewardData(Type, Value, Rarity) { Source = source };
}
