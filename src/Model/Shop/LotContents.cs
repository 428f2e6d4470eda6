using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Finds what a lot holds by its name.</summary>
internal static class LotContents
{
    private static readonly CustomizeItemType[] kinds =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker];

    public static IRewardItem Of(SkinObject skin) => new CustomizeRewardData(skin.SkinType, skin.SkinNum) { Source = ResourceGainSource.ShopLot };

    /// <summary>Takes how many it shall be. Null if the game has nothing of that name.</summary>
    public static Func<int, IRewardItem>? Find(string name)
    {
        if (Enum.TryParse<ResourceType>(name, out var resource))
            return amount => new ResourceRewardData(resource, amount, SettingsProvider.GetResourceSettings().GetResourceRarity(resource)) { Source = ResourceGainSource.ShopLot };
        if (Enum.TryParse<GiftType>(name, ignoreCase: true, out var gift)) return amount => new GiftRewardData(gift, amount, RarityType.Normal);
        if (Enum.TryParse<ChestType>(name, ignoreCase: true, out var chest) && SettingsProvider.GetChestSettings(chest) is not null)
            return amount => new ChestRewardData(chest, amount, RarityType.Normal) { Source = ChestGainSource.Store };
        return kinds.SelectMany(static kind => CustomizationItemSettings.Of(kind).GetItems()).FirstOrDefault(item => item.Name == name) is { } item
            ? _ => new CustomizeRewardData(item) { Source = ResourceGainSource.ShopLot } : null;
    }
}
