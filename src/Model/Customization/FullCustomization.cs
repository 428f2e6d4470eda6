using Kelthorn.Content;
using Kelthorn.Look;

namespace Kelthorn.Customization;

/// <summary>The items that an archer wears, and the emoji and phrases that the player can send during a battle.</summary>
public sealed class FullCustomization
{
    public const int EmojiSlotCount = 9, PhraseSlotCount = 6;

    public BowType bow { get; set; } = BowType.BowSimple;

    public HatType hat { get; set; } = HatType.NoHat;

    public GlassesType glasses { get; set; } = GlassesType.NoGlasses;

    public BeardType beard { get; set; } = BeardType.NoBeard;

    /// <summary>The emoji in each slot, or None for an empty slot. Null for archers that are only on display.</summary>
    public List<EmojiType>? emoji { get; set; }

    /// <summary>The phrase in each slot, or None for an empty slot. Null for archers that are only on display.</summary>
    public List<PhraseType>? phrases { get; set; }

    /// <summary>Makes the archer wear an item. Does nothing for items that can't be worn, such as stickers.</summary>
    public void SetupByCustomizeType(CustomizeItemType kind, int id)
    {
        switch (kind)
        {
            case CustomizeItemType.Hat: hat = (HatType)id; break;
            case CustomizeItemType.Glasses: glasses = (GlassesType)id; break;
            case CustomizeItemType.Beard: beard = (BeardType)id; break;
            case CustomizeItemType.Bow: bow = (BowType)id; break;
            default: break;
        }
    }

    /// <summary>Returns the ID of the worn hat, glasses, beard or bow, or -1 for kinds of items that can't be worn.</summary>
    public int GetWornItem(CustomizeItemType kind) => kind switch
    {
        CustomizeItemType.Hat => (int)hat,
        CustomizeItemType.Glasses => (int)glasses,
        CustomizeItemType.Beard => (int)beard,
        CustomizeItemType.Bow => (int)bow,
        _ => -1,
    };

    /// <summary>
    /// Returns the ID of the emoji or phrase in each slot, or 0 for an empty slot. Returns an empty list for other kinds of items.
    /// </summary>
    public IReadOnlyList<int> GetChatSlots(CustomizeItemType kind) => kind switch
    {
        CustomizeItemType.Emoji => [.. (emoji ?? []).Select(static type => (int)type)],
        CustomizeItemType.Phrase => [.. (phrases ?? []).Select(static type => (int)type)],
        _ => [],
    };

    /// <summary>Sets the emoji or phrase in each slot.</summary>
    /// <param name="kind">Emoji or Phrase. Other kinds are ignored.</param>
    /// <param name="ids">The ID for each slot. Pass 0 for an empty slot.</param>
    public void SetChatSlots(CustomizeItemType kind, IReadOnlyList<int> ids)
    {
        if (kind == CustomizeItemType.Emoji) SetEmoji([.. ids.Select(static number => (EmojiType)number)]);
        else if (kind == CustomizeItemType.Phrase) SetPhrases([.. ids.Select(static number => (PhraseType)number)]);
    }

    /// <summary>Whether the archer wears the item or has it in an emoji or phrase slot.</summary>
    public bool Has(CustomizationItemData item) =>
        GetWornItem(item.CustomizationItemType) == item.BaseType || GetChatSlots(item.CustomizationItemType).Contains(item.BaseType);

    /// <summary>Returns a copy of this outfit with one item replaced. Used for trying items on.</summary>
    public FullCustomization With(CustomizeItemType kind, int id)
    {
        var look = (FullCustomization)MemberwiseClone();
        look.SetupByCustomizeType(kind, id);
        return look;
    }

    /// <summary>Adds an emoji to the emoji slots, unless they are full or already contain it.</summary>
    public void SetEmoji(EmojiType type)
    {
        emoji ??= [];
        if (emoji.Count < EmojiSlotCount && !emoji.Contains(type)) emoji.Add(type);
    }

    /// <summary>Sets the emoji in each slot. Duplicates become empty slots. Does nothing if there are more emoji than slots.</summary>
    public void SetEmoji(IReadOnlyList<EmojiType> types) => emoji = WithoutRepeats(types, EmojiSlotCount) ?? emoji;

    /// <summary>Sets the phrase in each slot. Duplicates become empty slots. Does nothing if there are more phrases than slots.</summary>
    public void SetPhrases(IReadOnlyList<PhraseType> types) => phrases = WithoutRepeats(types, PhraseSlotCount) ?? phrases;

    /// <summary>Returns the drawings of all worn items.</summary>
    public Outfit ToOutfit()
    {
        string[] names = [$"{hat}", $"{glasses}", $"{beard}", $"{bow}"];
        return Outfit.Of([.. names.Where(Items.All.ContainsKey)]);
    }

    /// <summary>Returns the emoji slots of a new player.</summary>
    public static List<EmojiType> DefaultEmoji() => FillSlots(SettingsProvider.GetStartProfileSettings().Emoji, EmojiSlotCount);

    /// <summary>Returns the phrase slots of a new player.</summary>
    public static List<PhraseType> DefatultPhrases() => FillSlots(SettingsProvider.GetStartProfileSettings().Phrases, PhraseSlotCount);

    /// <summary>Replaces duplicates with None. Returns null if there are more items than slots.</summary>
    private static List<T>? WithoutRepeats<T>(IReadOnlyList<T> items, int slotCount) where T : struct, Enum =>
        items.Count > slotCount ? null : [.. items.Select((item, i) => items.Take(i).Contains(item) ? default : item)];

    private static List<T> FillSlots<T>(IReadOnlyList<T> items, int count) where T : struct, Enum =>
        [.. items.Take(count), .. new T[Math.Max(0, count - items.Count)]];
}
