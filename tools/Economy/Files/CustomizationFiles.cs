namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings for all customisation items, including their prices.</summary>
internal static class CustomizationFiles
{
    /// <summary>A range of items that share a heading on the customisation page.</summary>
    /// <param name="Name">Suffix of the heading's text key.</param>
    /// <param name="First">ID of the first item.</param>
    /// <param name="Last">ID of the last item.</param>
    private sealed record Group(string Name, int First, int Last);

    /// <summary>A settings file that lists all items of one kind.</summary>
    /// <param name="Kind">Kind of the items.</param>
    /// <param name="File">File name without its extension.</param>
    /// <param name="List">Name of the JSON property that contains the items.</param>
    /// <param name="Groups">Groups of items on the customisation page. Not every item needs a group.</param>
    private sealed record ItemFile(CustomizeItemType Kind, string File, string List, params Group[] Groups);

    private static readonly ItemFile[] itemFiles =
    [
        new(CustomizeItemType.Hat, "HatSettings", "hats",
            new("hair", 12, 20), new("hats", 102, 176), new("masks", 202, 208), new("heads", 302, 306), new("ears", 402, 411),
            new("above", 502, 509)),
        new(CustomizeItemType.Glasses, "GlassesSettings", "glasses"),
        new(CustomizeItemType.Beard, "BeardSettings", "beards",
            new("beards", 2, 17), new("mouths", 102, 114), new("noses", 202, 205), new("lips", 302, 305)),
        new(CustomizeItemType.Bow, "BowSettings", "bows"),
        new(CustomizeItemType.Sticker, "StickerSettings", "stickers"),
        new(CustomizeItemType.Emoji, "EmojiSettings", "emojiList"),
        new(CustomizeItemType.Phrase, "PhraseSettings", "phrases",
            new("basic", 1, 6), new("impatience", 11, 14), new("approval", 21, 26), new("disapproval", 31, 36), new("insolence", 41, 47),
            new("joy", 51, 55), new("awesomeness", 61, 65), new("appeals", 71, 76), new("famous", 801, 817)),
    ];

    public static IEnumerable<(string, object)> All()
    {
        CustomizeItemType[] kinds = Enum.GetValues<CustomizeItemType>();
        return
        [
            .. itemFiles.Select(l => ($"Meta/Customization/{l.File}", Describe(l))),
            ("Meta/Customization/GenericCustomizationSettings", new
            {
                _CustomizationIcons = kinds.ToDictionary(k => k, k => $"Kinds/{k}"),
                _localizationType = kinds.ToDictionary(k => k, k => $"lbl_kind_{k}"),
            }),
        ];
    }

    private static object Describe(ItemFile file)
    {
        CustomizationItem[] items = [.. CustomizationItem.All.Where(i => i.Kind == file.Kind)];
        return new Dictionary<string, object>
        {
            ["gemsPricesBuy"] = CustomizationPrices.Gems,
            ["dustPricesBuy"] = CustomizationPrices.Dust,
            ["dustPricesSell"] = CustomizationPrices.DustForDuplicate,
            ["LocalizeIDNoGroupItem"] = "lbl_default_group_item",
            ["SubsectionsList"] = file.Groups.Select(g => new
            {
                NameSubsectionLocalizationID = $"lbl_group_{g.Name}",
                ListSubsectionElements = items.Where(i => i.Number >= g.First && i.Number <= g.Last).Select(i => i.Name),
            }),
            [file.List] = items.Select(Entry),
        };
    }

    private static Dictionary<string, object> Entry(CustomizationItem item)
    {
        var entry = new Dictionary<string, object>
        {
            ["LocalizationKey"] = item.Name,
            ["Rarity"] = item.Rarity?.ToString() ?? "NoType",
            ["Sprite"] = $"Items/{item.Name}",
            ["Type"] = item.Name,
            ["LockedCode"] = LockedCode(item),
        };

        if (item.Kind == CustomizeItemType.Hat)
        {
            entry["HideGlasses"] = item.HidesGlasses;
            entry["HideBeard"] = item.HidesBeard;
        }
        if (item.Kind is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard)
            entry["CanDrop"] = CanFallOff(item);

        return entry;
    }

    /// <summary>Returns the key of the text that explains how to get an item, or an empty string if the shop sells it.</summary>
    private static string LockedCode(CustomizationItem item)
    {
        if (item.IsEventPresent) return "lbl_locked_event";
        return Seasons.IsExclusive(item) ? "lbl_locked_season" : "";
    }

    /// <summary>Whether a headshot can knock the item off the archer. Hair and beards always stay on.</summary>
    private static bool CanFallOff(CustomizationItem item) =>
        item.Rarity != null && item.Kind != CustomizeItemType.Beard && !item.Name.StartsWith("Hair");
}
