using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Creates the rewards that shop items contain.</summary>
internal static class LotContents
{
    private static readonly CustomizeItemType[] kinds =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker];

    public static IRewardItem Of(SkinObject skin) => new CustomizeRewardData(skin.SkinType, skin.SkinNum) { Source = ResourceGainSource.ShopLot };

    /// <summary>
    /// Finds a resource, gift, chest or customisation item by name. Returns a function that creates the reward for a given amount, or null
    /// if the name is unknown.
    /// </summary>
    public static Func<int, IRewardItem>? Find(string name)
    {
        if (Enum.TryParse<ResourceType>(name, out var resource))
        {
            return amount => new ResourceRewardData(resource, amount, SettingsProvider.GetResourceSettings().GetResourceRarity(resource))
            {
                Source = ResourceGainSource.ShopLot,
            };
        }
        if (Enum.TryParse<GiftType>(name, ignoreCase: true, out var gift))
            return amount => new GiftRewardData(gift, amount, RarityType.Normal);
        if (Enum.TryParse<ChestType>(name, ignoreCase: true, out var chest) && SettingsProvider.GetChestSettings(chest) is not null)
            return amount => new ChestRewardData(chest, amount, RarityType.Normal) { Source = ChestGainSource.Store };

        var items = kinds.SelectMany(static kind => CustomizationItemSettings.Of(kind).GetItems());
        if (items.FirstOrDefault(item => item.Name == name) is not { } found) return null;
        return _ => new CustomizeRewardData(found) { Source = ResourceGainSource.ShopLot };
    }
}
