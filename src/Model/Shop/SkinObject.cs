using Kelthorn.Customization;
using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>One item to wear or to say.</summary>
/// <param name="SkinNum">Its number within the kind.</param>
public sealed record SkinObject(CustomizeItemType SkinType, int SkinNum)
{
    /// <summary>Another version of the game may have had it, or have it by now.</summary>
    public bool Exists => Enum.IsDefined(SkinType) && SkinType != CustomizeItemType.Dust && CustomizationItemSettings.Of(SkinType).Has(SkinNum);

    /// <summary>Nothing for an item that the game doesn't have.</summary>
    public CustomizationItemState? GetCustomizationItemState(ProfileData profile) => profile.CustomizationProfile.GetState(SkinType, SkinNum);

    public CustomizationItemData GetData() => CustomizationItemSettings.Of(SkinType).GetItem(SkinNum);

    /// <summary>This item as it is numbered now. The first version had hats, glasses and beards in one and counted stickers from 0.</summary>
    public SkinObject MigrateFrom_0_to_1() => SkinType switch
    {
        CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard => OldHats.Find((OldHatType)SkinNum) ?? this,
        CustomizeItemType.Sticker => this with { SkinNum = SkinNum + 1 },
        _ => this,
    };
}
