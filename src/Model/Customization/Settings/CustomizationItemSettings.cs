using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

/// <summary>All items of one kind.</summary>
public abstract record CustomizationItemSettings : SettingsRecord
{
    /// <summary>By rarity, as all prices here.</summary>
    [JsonPropertyName("gemsPricesBuy"), Length(4, 4)] public required IReadOnlyList<int> GemsPricesBuy { get; init; }

    [JsonPropertyName("dustPricesBuy"), Length(4, 4)] public required IReadOnlyList<int> DustPricesBuy { get; init; }
    [JsonPropertyName("dustPricesSell"), Length(4, 4)] public required IReadOnlyList<int> DustPricesSell { get; init; }
    [TextKey] public required string LocalizeIDNoGroupItem { get; init; }

    /// <summary>Headings, and the numbers of the items that stand below each.</summary>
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
        _ => throw new ArgumentOutOfRangeException(nameof(customizeItemType), customizeItemType, "There is no list of these."),
    };

    /// <summary>What chests can draw from; moods and phrases are not among it.</summary>
    public static IReadOnlyList<CustomizationItemData> GetItemsByRarity(CustomizeItemType kind, RarityType rarity) =>
        kind is CustomizeItemType.Hat or CustomizeItemType.Sticker or CustomizeItemType.Bow or CustomizeItemType.Glasses or CustomizeItemType.Beard ? Of(kind).GetItems(rarity) : [];

    /// <summary>What an item is worth that comes again.</summary>
    public static int GetDustSellPrice(CustomizeItemType kind, RarityType rarity) => kind == CustomizeItemType.Dust ? 0 : Of(kind).DustPricesSell[(int)rarity];

    /// <summary>As all lists of items are ordered.</summary>
    public abstract IReadOnlyList<CustomizationItemData> GetItems();

    /// <summary>Real things only, in the order of the file. What is no rarity counts as normal.</summary>
    public abstract IReadOnlyList<CustomizationItemData> GetItems(RarityType rarity);

    /// <summary>Whether an item has this number.</summary>
    public abstract bool Has(int id);

    /// <summary>For a number that no item has, the first of all, with an error in the log.</summary>
    public abstract CustomizationItemData GetItem(int id);
}
