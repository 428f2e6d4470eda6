using Kelthorn.Content;
using Kelthorn.Look;

namespace Kelthorn.Customization;

/// <summary>What an archer wears and can say: the player's, an opponent's, a reward's on show.</summary>
public sealed class FullCustomization
{
    public const int EmojiSlotCount = 9, PhraseSlotCount = 6;

    public BowType bow { get; set; } = BowType.BowSimple;

    public HatType hat { get; set; } = HatType.NoHat;

    public GlassesType glasses { get; set; } = GlassesType.NoGlasses;

    public BeardType beard { get; set; } = BeardType.NoBeard;

    /// <summary>None in an empty place; nothing at all for who has no say, as an archer on show.</summary>
    public List<EmojiType>? emoji { get; set; }

    public List<PhraseType>? phrases { get; set; }

    /// <summary>Everybody wears and holds one thing of a kind; other kinds change nothing.</summary>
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

    /// <summary>The number of what he wears of a kind, -1 if it is nothing to wear.</summary>
    public int GetWorn(CustomizeItemType kind) => kind switch
    {
        CustomizeItemType.Hat => (int)hat,
        CustomizeItemType.Glasses => (int)glasses,
        CustomizeItemType.Beard => (int)beard,
        CustomizeItemType.Bow => (int)bow,
        _ => -1,
    };

    /// <summary>The numbers of the moods or phrases that he takes into battles, place by place; 0 in an empty one.</summary>
    public IReadOnlyList<int> GetSaid(CustomizeItemType kind) => kind switch
    {
        CustomizeItemType.Emoji => [.. (emoji ?? []).Select(static type => (int)type)],
        CustomizeItemType.Phrase => [.. (phrases ?? []).Select(static type => (int)type)],
        _ => [],
    };

    /// <inheritdoc cref="GetSaid"/>
    public void SetSaid(CustomizeItemType kind, IReadOnlyList<int> numbers)
    {
        if (kind == CustomizeItemType.Emoji) SetEmoji([.. numbers.Select(static number => (EmojiType)number)]);
        else if (kind == CustomizeItemType.Phrase) SetPhrases([.. numbers.Select(static number => (PhraseType)number)]);
    }

    /// <summary>Whether he wears it, or takes it into battles to say it.</summary>
    public bool Has(CustomizationItemData item) =>
        GetWorn(item.CustomizationItemType) == item.BaseType || GetSaid(item.CustomizationItemType).Contains(item.BaseType);

    /// <summary>A copy with one thing changed, to try it on.</summary>
    public FullCustomization With(CustomizeItemType kind, int id)
    {
        var look = (FullCustomization)MemberwiseClone();
        look.SetupByCustomizeType(kind, id);
        return look;
    }

    /// <summary>Into a free place, unless he has it.</summary>
    public void SetEmoji(EmojiType type)
    {
        emoji ??= [];
        if (emoji.Count < EmojiSlotCount && !emoji.Contains(type)) emoji.Add(type);
    }

    public void SetEmoji(IReadOnlyList<EmojiType> types) => emoji = WithoutRepeats(types, EmojiSlotCount) ?? emoji;

    public void SetPhrases(IReadOnlyList<PhraseType> types) => phrases = WithoutRepeats(types, PhraseSlotCount) ?? phrases;

    /// <summary>How it is drawn.</summary>
    public Outfit ToOutfit()
    {
        string[] names = [$"{hat}", $"{glasses}", $"{beard}", $"{bow}"];
        return Outfit.Of([.. names.Where(Items.All.ContainsKey)]);
    }

    /// <summary>What a new player can say.</summary>
    public static List<EmojiType> DefaultEmoji() => FillSlots(SettingsProvider.GetStartProfileSettings().Emoji, EmojiSlotCount);

    public static List<PhraseType> DefatultPhrases() => FillSlots(SettingsProvider.GetStartProfileSettings().Phrases, PhraseSlotCount);

    /// <summary>Places that say what one before says are empty; nothing if there are too many.</summary>
    private static List<T>? WithoutRepeats<T>(IReadOnlyList<T> items, int places) where T : struct, Enum =>
        items.Count > places ? null : [.. items.Select((item, i) => items.Take(i).Contains(item) ? default : item)];

    private static List<T> FillSlots<T>(IReadOnlyList<T> items, int count) where T : struct, Enum =>
        [.. items.Take(count), .. new T[Math.Max(0, count - items.Count)]];
}
