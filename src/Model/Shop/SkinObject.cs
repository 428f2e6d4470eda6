using Kelthorn.Customization;
using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>A customisation item, identified by its type and its ID within that type.</summary>
public sealed record SkinObject(CustomizeItemType SkinType, int SkinNum)
{
    /// <summary>Whether this version of the game has the item. A profile can contain items from other versions.</summary>
    public bool Exists => Enum.IsDefined(SkinType) && SkinType != CustomizeItemType.Dust && CustomizationItemSettings.Of(SkinType).Has(SkinNum);

    /// <summary>Returns the item's saved state, or null if this version of the game doesn't have the item.</summary>
    public CustomizationItemState? GetCustomizationItemState(ProfileData profile) => profile.CustomizationProfile.GetState(SkinType, SkinNum);

    public CustomizationItemData GetData() => CustomizationItemSettings.Of(SkinType).GetItem(SkinNum);

    /// <summary>
    /// Converts an item from the first version of the profile. In that version, hats, glasses and beards shared one list, and sticker IDs
    /// started at 0.
    /// </summary>
    public SkinObject MigrateFrom_0_to_1() => SkinType switch
    {
        CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard => OldHats.Find((OldHatType)SkinNum) ?? this,
        CustomizeItemType.Sticker => this with { SkinNum = SkinNum + 1 },
        _ => this,
    };
}
