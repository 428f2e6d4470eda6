using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

/// <summary>Settings for all customisation items of one kind, such as hats.</summary>
public abstract record CustomizationItemSettings : SettingsRecord
{
    /// <summary>Price in gems for each rarity, starting with Normal.</summary>
    [JsonPropertyName("gemsPricesBuy"), Length(4, 4)] public required IReadOnlyList<int> GemsPricesBuy { get; init; }

    /// <summary>Price in dust for each rarity, starting with Normal.</summary>
    [JsonPropertyName("dustPricesBuy"), Length(4, 4)] public required IReadOnlyList<int> DustPricesBuy { get; init; }

    /// <summary>Amount of dust that players get instead of a duplicate item, for each rarity, starting with Normal.</summary>
    [JsonPropertyName("dustPricesSell"), Length(4, 4)] public required IReadOnlyList<int> DustPricesSell { get; init; }

    /// <summary>Text key of the heading for items that aren't in any of the <see cref="Groups"/>.</summary>
    [TextKey] public required string LocalizeIDNoGroupItem { get; init; }

    /// <summary>Item groups for display, each with the text key of its heading and the IDs of its items.</summary>
    [JsonIgnore] public abstract IEnumerable<(string Heading, IReadOnlyList<int> Items)> Groups { get; }

    public static CustomizationItemSettings Of(CustomizeItemType customizeItemType) => customizeItemType switch
    {
        CustomizeItemType.Hat => SettingsProvider.GetHatSettings(),
        CustomizeItemType.Sticker => SettingsProvider.GetStickerSettings(),
        CustomizeItemType.Bow => SettingsProvider.GetBowSettings(),
        CustomizeItemType.Glasses => SettingsProvider.GetGlassesSettings(),
        CustomizeItemType.Beard => SettingsProvider.GetBeardSettings(),
        CustomizeItemType.Emoji => SettingsProvider.GetEmojiSettings(),
        CustomizeItemType.Phrase => SettingsProvider.GetPhraseSettings(),
        _ => throw new ArgumentOutOfRangeException(nameof(customizeItemType), customizeItemType, "This kind has no settings."),
    };

    /// <summary>
    /// Returns the items of the given kind and rarity, excluding placeholders such as <see cref="HatType.NoHat"/>. The list is empty for
    /// emoji, phrases and dust.
    /// </summary>
    public static IReadOnlyList<CustomizationItemData> GetItemsByRarity(CustomizeItemType kind, RarityType rarity) =>
        kind is CustomizeItemType.Hat or CustomizeItemType.Sticker or CustomizeItemType.Bow or CustomizeItemType.Glasses or CustomizeItemType.Beard
            ? Of(kind).GetItems(rarity)
            : [];

    /// <summary>Returns the amount of dust that players get instead of a duplicate item.</summary>
    public static int GetDustSellPrice(CustomizeItemType kind, RarityType rarity) => kind == CustomizeItemType.Dust ? 0 : Of(kind).DustPricesSell[(int)rarity];

    /// <summary>Returns all items in display order.</summary>
    public abstract IReadOnlyList<CustomizationItemData> GetItems();

    /// <summary>
    /// Returns the items with the given rarity, in the order of the settings file and excluding placeholders such as
    /// <see cref="HatType.NoHat"/>. An invalid rarity counts as Normal.
    /// </summary>
    public abstract IReadOnlyList<CustomizationItemData> GetItems(RarityType rarity);

    /// <summary>Whether there is an item with this ID.</summary>
    public abstract bool Has(int id);

    /// <summary>Returns the item with this ID. If there is none, logs an error and returns the first item.</summary>
    public abstract CustomizationItemData GetItem(int id);
}
