using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Weights for choosing a bot's look, bow, emoji and phrases at random. Each row applies up to a maximum player level.</summary>
public sealed record BotGeneratorSettings : SettingsRecord, IBotLogger
{
    [MinLength(1)] public required IReadOnlyList<HatRate> HatRates { get; init; }
    [MinLength(1)] public required IReadOnlyList<BowRate> BowRates { get; init; }
    [JsonPropertyName("_EmojiRates"), MinLength(1)] public required IReadOnlyList<ChatElementRate> EmojiRates { get; init; }
    [JsonPropertyName("_PhraseRates"), MinLength(1)] public required IReadOnlyList<ChatElementRate> PhraseRates { get; init; }

    /// <summary>Creates a random look for a bot, with up to three items: a hat, glasses and a beard.</summary>
    /// <param name="level">Level of the player who will face the bot.</param>
    public FullCustomization GenerateCustomization(int level)
    {
        var look = new FullCustomization { emoji = FullCustomization.DefaultEmoji(), phrases = FullCustomization.DefatultPhrases() };
        var rate = HatRates.FirstOrDefault(it => it.MaxLevel >= level) ?? HatRates[0];

        int count = MathUtils.GetWeightedIndex(rate.ZeroThings, rate.OneThing, rate.TwoThings, rate.ThreeThings);
        this.LogBot($"numberOfItems: {count}");
        List<CustomizeItemType> remainingKinds = [CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard];
        for (int i = 0; i < count; i++)
        {
            this.LogBot("--------------------");
            var kind = remainingKinds.GetRandomElement();
            remainingKinds.Remove(kind);
            var rarity = (RarityType)MathUtils.GetWeightedIndex(rate.Common, rate.Rare, rate.Epic, rate.Legendary);
            this.LogBot($"Rarity type: {rarity}");
            AddRandomItem(look, kind, rarity);
        }

        RemoveHiddenItems(look);
        return look;
    }

    public BowType GetBowType(int level)
    {
        var rate = BowRates.FirstOrDefault(it => it.MaxLevel >= level) ?? BowRates[^1];
        int drawn = MathUtils.GetWeightedIndex(rate.None, rate.Common, rate.Rare, rate.Epic, rate.Legendary);
        return drawn == 0 ? BowType.BowSimple : PickOne(SettingsProvider.GetBowSettings().Bows, (RarityType)(drawn - 1))?.Type ?? BowType.BowSimple;
    }

    public List<EmojiType> GetEmoji(int level)
    {
        var all = SettingsProvider.GetEmojiSettings().EmojiList.ToLookup(static item => item.Rarity, static item => item.Type);
        return AddExtras("Emoji", FullCustomization.DefaultEmoji(), SettingsProvider.GetStartProfileSettings().Emoji, all, RateOf(EmojiRates, level));
    }

    public List<PhraseType> GetPhrases(int level)
    {
        var all = SettingsProvider.GetPhraseSettings().Phrases.ToLookup(static item => item.Rarity, static item => item.Type);
        return AddExtras("Phrases", FullCustomization.DefatultPhrases(), SettingsProvider.GetStartProfileSettings().Phrases, all, RateOf(PhraseRates, level));
    }

    private static ChatElementRate RateOf(IReadOnlyList<ChatElementRate> rates, int level) => rates.FirstOrDefault(rate => rate.MaxLevel >= level) ?? rates[0];

    private static T? PickOne<T>(IEnumerable<T> items, RarityType rarity) where T : CustomizationItemData =>
        items.Where(item => item.Rarity == rarity).ToArray().GetRandomElement();

    private void AddRandomItem(FullCustomization look, CustomizeItemType kind, RarityType rarity)
    {
        object? item = kind switch
        {
            CustomizeItemType.Hat => PickOne(SettingsProvider.GetHatSettings().Hats, rarity) is { } hat ? look.hat = hat.Type : null,
            CustomizeItemType.Glasses => PickOne(SettingsProvider.GetGlassesSettings().Glasses, rarity) is { } glasses ? look.glasses = glasses.Type : null,
            _ => PickOne(SettingsProvider.GetBeardSettings().Beards, rarity) is { } beard ? look.beard = beard.Type : null,
        };
        this.LogBot($"CustomizationItemType: {item}, HatPositionType: {kind}");
    }

    private static void RemoveHiddenItems(FullCustomization look)
    {
        if (look.hat == HatType.NoHat) return;
        var hat = SettingsProvider.GetHatSettings().GetHat(look.hat);
        if (hat.HideBeard) look.beard = BeardType.NoBeard;
        if (hat.HideGlasses) look.glasses = GlassesType.NoGlasses;
    }

    /// <summary>
    /// Adds random emoji or phrases to a bot's default ones. They fill the empty slots first and then replace existing items.
    /// </summary>
    private List<T> AddExtras<T>(
        string name, List<T> slots,
        IEnumerable<T> defaultItems, ILookup<RarityType, T> itemsByRarity,
        ChatElementRate rate)
        where T : struct, Enum
    {
        HashSet<T> excludedItems = [.. defaultItems];
        int count = MathUtils.GetWeightedIndex(rate.ItemsChance);
        this.LogBot($"numberOf{name}: {count}");

        for (int i = 0; i < count; i++)
        {
            var rarity = (RarityType)MathUtils.GetWeightedIndex(rate.Common, rate.Rare, rate.Epic, rate.Legendary);
            T[] candidates = [.. itemsByRarity[rarity].Except(excludedItems)];
            if (candidates.Length == 0) continue;
            T drawn = candidates.GetRandomElement();
            excludedItems.Add(drawn);
            int emptySlot = slots.IndexOf(default);
            slots[emptySlot >= 0 ? emptySlot : Rnd.Random(0, slots.Count)] = drawn;
        }

        this.LogBot($"generate {name} list");
        foreach (T item in slots) this.LogBot($"{item}");
        return slots;
    }
}

/// <summary>
/// Weights for the number and rarity of the items (hat, glasses and beard) that a bot wears. Used for opponents of players up to level
/// <see cref="MaxLevel"/>.
/// </summary>
public sealed record HatRate(
    int MaxLevel, float Common, float Rare, float Epic, float Legendary, float ZeroThings, float OneThing, float TwoThings, float ThreeThings);

/// <summary>
/// Weights for the rarity of a bot's bow. Used for opponents of players up to level <see cref="MaxLevel"/>. <see cref="None"/> stands for
/// the simple bow.
/// </summary>
public sealed record BowRate(int MaxLevel, float None, float Common, float Rare, float Epic, float Legendary);

/// <summary>
/// Weights for the number and rarity of a bot's additional emoji or phrases. Used for opponents of players up to level
/// <see cref="MaxLevel"/>. The first weight in <see cref="ItemsChance"/> is for no additional item.
/// </summary>
public sealed record ChatElementRate(int MaxLevel, float Common, float Rare, float Epic, float Legendary, IReadOnlyList<float> ItemsChance);
