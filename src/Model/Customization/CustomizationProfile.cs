using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// States of all customisation items: clothes, bows, stickers, emoji and phrases. Also stores which of them the player is using.
/// </summary>
public sealed class CustomizationProfile : ICustomizationLogger
{
    private static readonly CustomizeItemType[] kinds = [.. Enum.GetValues<CustomizeItemType>().Except([CustomizeItemType.Dust])];

    public List<HatState> hatStates { get; set; } = [];

    public List<GlassesState> glassesStates { get; set; } = [];

    public List<BeardState> beardStates { get; set; } = [];

    public List<BowState> bowStates { get; set; } = [];

    public List<StickerState> stickerStates { get; set; } = [];

    public List<EmojiState> emojiStates { get; set; } = [];

    public List<PhraseState> phraseStates { get; set; } = [];

    public FullCustomization currentCustomization { get; set; } = new();

    /// <summary>Returns the saved state of an item, or null if the game has no such item.</summary>
    public CustomizationItemState? GetState(CustomizeItemType kind, int id) => kind switch
    {
        CustomizeItemType.Hat => GetHatState((HatType)id),
        CustomizeItemType.Glasses => GetGlassesState((GlassesType)id),
        CustomizeItemType.Beard => GetBeardState((BeardType)id),
        CustomizeItemType.Bow => GetBowState((BowType)id),
        CustomizeItemType.Sticker => GetStickerState((StickerType)id),
        CustomizeItemType.Emoji => GetEmojiState((EmojiType)id),
        CustomizeItemType.Phrase => GetPhraseState((PhraseType)id),
        _ => null,
    };

    public HatState? GetHatState(HatType type) => hatStates.Find(state => state.type == type);

    public GlassesState? GetGlassesState(GlassesType type) => glassesStates.Find(state => state.type == type);

    public BeardState? GetBeardState(BeardType type) => beardStates.Find(state => state.type == type);

    public BowState? GetBowState(BowType type) => bowStates.Find(state => state.type == type);

    public StickerState? GetStickerState(StickerType type) => stickerStates.Find(state => state.type == type);

    public EmojiState? GetEmojiState(EmojiType type) => emojiStates.Find(state => state.type == type);

    public PhraseState? GetPhraseState(PhraseType type) => phraseStates.Find(state => state.type == type);

    /// <summary>Whether the player owns an item. Always false for dust.</summary>
    public bool IsOwned(CustomizeItemType kind, int id) => GetState(kind, id) is { Unlocked: true };

    public void AddNewHat(HatType type) => AddNewCustomization(CustomizeItemType.Hat, (int)type);

    public void AddNewGlasses(GlassesType type) => AddNewCustomization(CustomizeItemType.Glasses, (int)type);

    public void AddNewBeard(BeardType type) => AddNewCustomization(CustomizeItemType.Beard, (int)type);

    public void AddNewBow(BowType type) => AddNewCustomization(CustomizeItemType.Bow, (int)type);

    public void AddNewSticker(StickerType type) => AddNewCustomization(CustomizeItemType.Sticker, (int)type);

    public void AddNewEmoji(EmojiType type) => AddNewCustomization(CustomizeItemType.Emoji, (int)type);

    public void AddNewPhrase(PhraseType type) => AddNewCustomization(CustomizeItemType.Phrase, (int)type);

    /// <summary>Gives the player a new item. Does nothing if they already own it.</summary>
    public void AddNewCustomization(CustomizeItemType customizeItemType, int id)
    {
        if (!kinds.Contains(customizeItemType))
            throw new ArgumentOutOfRangeException(nameof(customizeItemType), customizeItemType, "This kind has no items.");

        if (GetState(customizeItemType, id) is not { } state)
        {
            this.LogCustomization($"{customizeItemType} {id} can't be added because it doesn't exist", LogLevel.Error);
            return;
        }
        if (state.Unlocked) return;

        state.Unlocked = true;
        state.Seen = false;
        ProfileManager.NotifyNewSkin(customizeItemType, id);
        ProfileManager.NotifyCustomizationChanged();
    }

    /// <summary>Gives the player the items from a chest. Items that the player already owns are converted into dust, a currency.</summary>
    /// <param name="items">Contents of the chest.</param>
    /// <param name="pay">Called to remove the chest from the profile. The removal and the new items are saved together.</param>
    public static IReadOnlyList<GrantedReward> AddCustomizationFromChest(IEnumerable<CustomizationItemData> items, Action? pay = null)
    {
        const ResourceGainSource source = ResourceGainSource.ChestScreen;
        CustomizationItemData[] cards = [.. items];
        var rewards = RewardLedger.Grant(
            cards.Select(IRewardItem (item) => item is DustItemData
                ? new ResourceRewardData(ResourceType.Dust, item.BaseType, item.Rarity) { Source = source }
                : new CustomizeRewardData(item) { Source = source }),
            pay);

        foreach (var (item, card) in cards.Zip(rewards)) AnalyticsAggregator.LogCustomizationItemGained(item, receivedDust: card.DuplicateReward is not null);
        return rewards;
    }

    /// <summary>
    /// Returns how many items of the given rarity the player owns. The simple bow and placeholders such as <see cref="HatType.NoHat"/>
    /// don't count.
    /// </summary>
    public int GetOpenItemsCountByRarity(RarityType rarity) =>
        kinds.Sum(kind => CustomizationItemSettings.Of(kind).GetItems(rarity).Count(item => item.BaseType > 0 && IsOwned(kind, item.BaseType)));

    /// <summary>
    /// Returns the data of an item, or null if there are no items of this kind. For dust, pass the amount as <paramref name="id"/>.
    /// </summary>
    public static CustomizationItemData? GetCustomizationItemData(CustomizeItemType kind, int id)
    {
        if (kind == CustomizeItemType.Dust) return new DustItemData(id, RarityType.Normal);
        if (kinds.Contains(kind)) return CustomizationItemSettings.Of(kind).GetItem(id);
        GameLogger.LogError("Customization Item Not Found!", LogChannel.Customization);
        return null;
    }

    /// <summary>
    /// Adds missing item states and chat slots to the profile, for example after an update. New items are locked, except for the simple bow
    /// and placeholders such as <see cref="HatType.NoHat"/>.
    /// </summary>
    public void NormalizeData()
    {
        currentCustomization.emoji ??= FullCustomization.DefaultEmoji();
        currentCustomization.phrases ??= FullCustomization.DefatultPhrases();

        AddMissing(bowStates, SettingsProvider.GetBowSettings().Bows.Select(item => item.Type), type => new(type, type == BowType.BowSimple));
        AddMissing(
            hatStates,
            SettingsProvider.GetHatSettings().Hats.Select(item => item.Type).Except([HatType.None]),
            type => new(type, type == HatType.NoHat));
        AddMissing(
            glassesStates,
            SettingsProvider.GetGlassesSettings().Glasses.Select(item => item.Type).Except([GlassesType.None]),
            type => new(type, type == GlassesType.NoGlasses));
        AddMissing(
            beardStates,
            SettingsProvider.GetBeardSettings().Beards.Select(item => item.Type).Except([BeardType.None]),
            type => new(type, type == BeardType.NoBeard));
        AddMissing(stickerStates, SettingsProvider.GetStickerSettings().Stickers.Select(item => item.Type).Except([StickerType.None]), type => new(type));
        AddMissing(emojiStates, SettingsProvider.GetEmojiSettings().EmojiList.Select(item => item.Type).Except([EmojiType.None]), type => new(type));
        AddMissing(phraseStates, SettingsProvider.GetPhraseSettings().Phrases.Select(item => item.Type).Except([PhraseType.None]), type => new(type));
    }

    /// <summary>
    /// Converts the items in a version 0 profile, which had a single list for hats, glasses and beards, and sticker IDs that started at 0.
    /// </summary>
    public static void MigrateFrom_0_to_1(ProfileData profile)
    {
        var items = profile.CustomizationProfile;
        foreach (var bow in profile.OpenedBows) items.Change(new(CustomizeItemType.Bow, (int)bow), state => state.Unlocked = true);
        foreach (var bow in profile.NewBows) items.Change(new(CustomizeItemType.Bow, (int)bow), state => state.Seen = false);
        foreach (var hat in profile.OpenedHats) items.Change(OldHats.Find(hat), state => state.Unlocked = true);
        foreach (var hat in profile.NewHats) items.Change(OldHats.Find(hat), state => state.Seen = false);
        foreach (var sticker in profile.OpenedStickers) items.Change(new(CustomizeItemType.Sticker, (int)sticker + 1), state => state.Unlocked = true);
        foreach (var sticker in profile.NewStickers) items.Change(new(CustomizeItemType.Sticker, (int)sticker + 1), state => state.Seen = false);

        var worn = items.currentCustomization;
        worn.bow = profile.CurrentBow;
        if (OldHats.Find(profile.CurrentHat) is { SkinType: CustomizeItemType.Hat } hatWorn)
            worn.hat = (HatType)hatWorn.SkinNum;
        if (OldHats.Find(profile.CurrentGlasses) is { SkinType: CustomizeItemType.Glasses } glassesWorn)
            worn.glasses = (GlassesType)glassesWorn.SkinNum;
        if (OldHats.Find(profile.CurrentBeard) is { SkinType: CustomizeItemType.Beard } beardWorn)
            worn.beard = (BeardType)beardWorn.SkinNum;

        profile.StickerPositions = [.. profile.StickerPositions.Select(sticker => sticker with { Type = sticker.Type + 1 })];
    }

    /// <summary>Fills the emoji and phrase slots of a version 1 profile with the defaults.</summary>
    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        profile.CustomizationProfile.currentCustomization.emoji = FullCustomization.DefaultEmoji();
        profile.CustomizationProfile.currentCustomization.phrases = FullCustomization.DefatultPhrases();
    }

    private static void AddMissing<TState, T>(List<TState> states, IEnumerable<T> items, Func<T, TState> create)
        where TState : CustomizationItemState<T> where T : struct, Enum =>
        states.AddRange(items.Except(states.Select(state => state.type)).Select(create).ToArray());

    /// <summary>Changes the saved state of an item from an old profile. Logs a warning if the game no longer has the item.</summary>
    private void Change(SkinObject? item, Action<CustomizationItemState> change)
    {
        if (item is not null && GetState(item.SkinType, item.SkinNum) is { } state) change(state);
        else this.LogCustomization($"{item?.ToString() ?? "an item"} of an old profile no longer exists", LogLevel.Warning);
    }
}
