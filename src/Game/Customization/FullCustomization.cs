using Kelthorn.Look;
using Kelthorn.Profile;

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

    /// <summary>How it is drawn.</summary>
    public Outfit ToOutfit()
    {
        string[] names = [$"{hat}", $"{glasses}", $"{beard}", $"{bow}"];
        return Outfit.Of([.. names.Where(Items.All.ContainsKey)]);
    }

    /// <summary>What a new player can say.</summary>
    public static List<EmojiType> DefaultEmoji() => FillSlots(SettingsProvider.GetStartProfileSettings().Emoji, EmojiSlotCount);

    public static List<PhraseType> DefatultPhrases() => FillSlots(SettingsProvider.GetStartProfileSettings().Phrases, PhraseSlotCount);

    private static List<T> FillSlots<T>(IReadOnlyList<T> items, int count) where T : struct, Enum =>
        [.. items.Take(count), .. new T[Math.Max(0, count - items.Count)]];
}
