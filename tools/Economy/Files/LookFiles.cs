/*
 * Builds one settings file for each entry of the looks table, plus a general file with an icon and
 * a text key for each kind. All passes each table entry to Describe, which picks the matching
 * items from Item.All, repeats the shared price tables and sorts the items into page groups by
 * number. Entry then turns each item into its own set of properties.
 */
namespace Kelthorn.Tools.Economy.Files;

/// <summary>The lists of everything to wear, to stick on the flag and to say, with their prices.</summary>
internal static class LookFiles
{
    /// <summary>Things that stand together on the customization page, by their numbers.</summary>
    private sealed record Group(string Name, int First, int Last);

    /// <param name="List">The name of the list in the file.</param>
    private sealed record Look(CustomizeItemType Kind, string File, string List, params Group[] Groups);

    /// <summary>
    /// Both ends of a range count. Hat 176 belongs to "hats", while a hat numbered 190 would be in
    /// no group, though still in the file's main list. Kinds without ranges get an empty
    /// SubsectionsList.
    /// </summary>
    private static readonly Look[] looks =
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
        // Takes the kinds from the enum and not from the table, so a kind without a settings file
        // still gets its icon and text key.
        CustomizeItemType[] kinds = Enum.GetValues<CustomizeItemType>();
        return
        [
            .. looks.Select(l => ($"Meta/Customization/{l.File}", Describe(l))),
            ("Meta/Customization/GenericCustomizationSettings", new
            {
                _CustomizationIcons = kinds.ToDictionary(k => k, k => $"Kinds/{k}"),
                _localizationType = kinds.ToDictionary(k => k, k => $"lbl_kind_{k}"),
            }),
        ];
    }

    private static object Describe(Look look)
    {
        Item[] items = [.. Item.All.Where(i => i.Kind == look.Kind)];
        // A dictionary is needed because the last property name comes from the table. That name
        // must differ from the fixed keys, or the items would overwrite one of them.
        return new Dictionary<string, object>
        {
            ["gemsPricesBuy"] = Prices.Gems,
            ["dustPricesBuy"] = Prices.Dust,
            ["dustPricesSell"] = Prices.DustBack,
            ["LocalizeIDNoGroupItem"] = "lbl_default_group_item",
            ["SubsectionsList"] = look.Groups.Select(g => new
            {
                NameSubsectionLocalizationID = $"lbl_group_{g.Name}",
                ListSubsectionElements = items.Where(i => i.Number >= g.First && i.Number <= g.Last).Select(i => i.Name),
            }),
            [look.List] = items.Select(Entry),
        };
    }

    private static Dictionary<string, object> Entry(Item item)
    {
        // A missing rarity is written as "NoType". The event check comes first, so an event
        // present that also belongs to a season gets the event text.
        var entry = new Dictionary<string, object>
        {
            ["LocalizationKey"] = item.Name,
            ["Rarity"] = item.Rarity?.ToString() ?? "NoType",
            ["Sprite"] = $"Items/{item.Name}",
            ["Type"] = item.Name,
            ["LockedCode"] = item.IsPresent ? "lbl_locked_event" : Seasons.IsOnlyThere(item) ? "lbl_locked_season" : "",
        };
        if (item.Kind == CustomizeItemType.Hat) (entry["HideGlasses"], entry["HideBeard"]) = (item.HidesGlasses, item.HidesBeard);
        // Other kinds get no CanDrop property at all. Hair is recognised only by its name prefix,
        // so renaming a hair item can change the result.
        if (item.Kind is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard) entry["CanDrop"] = FallsOff(item);
        return entry;
    }

    /// <summary>When its wearer is hit on the head. Hair and beards stay on.</summary>
    private static bool FallsOff(Item item) =>
        item.Rarity != null && item.Kind != CustomizeItemType.Beard && !item.Name.StartsWith("Hair");
}
