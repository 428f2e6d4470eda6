using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>All items of one kind.</summary>
public abstract record CustomizationItemSettings : SettingsRecord
{
    /// <summary>By rarity, as all prices here.</summary>
    [JsonPropertyName("gemsPricesBuy"), Length(4, 4)] public required IReadOnlyList<int> GemsPricesBuy { get; init; }

    [JsonPropertyName("dustPricesBuy"), Length(4, 4)] public required IReadOnlyList<int> DustPricesBuy { get; init; }
    [JsonPropertyName("dustPricesSell"), Length(4, 4)] public required IReadOnlyList<int> DustPricesSell { get; init; }
    [TextKey] public required string LocalizeIDNoGroupItem { get; init; }

    /// <summary>The first that fits; if none does, the first of all, with an error in the log.</summary>
    protected static T Find<T>(IReadOnlyList<T> items, Func<T, bool> fits, string failure, LogChannel channel = LogChannel.Debug) where T : CustomizationItemData
    {
        if (items.FirstOrDefault(fits) is { } found) return found;
        GameLogger.LogError(failure, channel);
        return items[0];
    }
}

/// <summary>Items that stand under a heading of their own.</summary>
public sealed record Subsection<T>([property: TextKey] string NameSubsectionLocalizationID, IReadOnlyList<T> ListSubsectionElements) where T : struct, Enum;
