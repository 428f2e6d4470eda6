/*
 * Keeps one list of states for each kind of item, plus the outfit and phrases in use.
 * NormalizeData fills the lists from the game's settings, and the two static migrations carry
 * older profiles over. The first migration only changes states that are already listed, so the
 * lists must be filled before it runs. Lookups by kind and number go through StatesOf, which maps
 * a kind to its list, while the typed getters search their own list directly.
 */
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>The things to wear and to say that the player owns, and what his archer wears now.</summary>
public sealed class CustomizationProfile : ICustomizationLogger
{
    public List<HatState> hatStates { get; set; } = [];

    public List<GlassesState> glassesStates { get; set; } = [];

    public List<BeardState> beardStates { get; set; } = [];

    public List<BowState> bowStates { get; set; } = [];

    public List<StickerState> stickerStates { get; set; } = [];

    public List<EmojiState> emojiStates { get; set; } = [];

    public List<PhraseState> phraseStates { get; set; } = [];

    public FullCustomization currentCustomization { get; set; } = new();

    /// <summary>Nothing for an item that the game doesn't have.</summary>
    public CustomizationItemState? GetState(CustomizeItemType kind, int id) => StatesOf(kind).FirstOrDefault(state => state.Type == id);

    /// <summary>
    /// This and the getters below hand out the stored object itself, so a change to it changes the
    /// profile. They give null when the list has no such entry.
    /// </summary>
    public HatState? GetHatState(HatType type) => hatStates.Find(state => state.type == type);

    public GlassesState? GetGlassesState(GlassesType type) => glassesStates.Find(state => state.type == type);

    public BeardState? GetBeardState(BeardType type) => beardStates.Find(state => state.type == type);

    public BowState? GetBowState(BowType type) => bowStates.Find(state => state.type == type);

    public StickerState? GetStickerState(StickerType type) => stickerStates.Find(state => state.type == type);

    public EmojiState? GetEmojiState(EmojiType type) => emojiStates.Find(state => state.type == type);

    public PhraseState? GetPhraseState(PhraseType type) => phraseStates.Find(state => state.type == type);

    /// <summary>Adds what the game has got since. Everybody owns the simple bow and the right to wear nothing.</summary>
    public void NormalizeData()
    {
        // Only a missing list gets the defaults; what the player has chosen stays.
        currentCustomization.emoji ??= FullCustomization.DefaultEmoji();
        currentCustomization.phrases ??= FullCustomization.DefatultPhrases();
        // The flag is true for the simple bow alone, so other bows are added without it. States
        // that exist already are not touched.
        AddMissing(bowStates, SettingsProvider.GetBowSettings().Bows.Select(item => item.Type), type => new(type, type == BowType.BowSimple));
        // None stands for no item and gets no state, whereas NoHat is an item of its own that is
        // owned from the start. Glasses and beards work alike.
        AddMissing(hatStates, SettingsProvider.GetHatSettings().Hats.Select(item => item.Type).Except([HatType.None]), type => new(type, type == HatType.NoHat));
        AddMissing(glassesStates, SettingsProvider.GetGlassesSettings().Glasses.Select(item => item.Type).Except([GlassesType.None]), type => new(type, type == GlassesType.NoGlasses));
        AddMissing(beardStates, SettingsProvider.GetBeardSettings().Beards.Select(item => item.Type).Except([BeardType.None]), type => new(type, type == BeardType.NoBeard));
        AddMissing(stickerStates, SettingsProvider.GetStickerSettings().Stickers.Select(item => item.Type).Except([StickerType.None]), type => new(type));
        AddMissing(emojiStates, SettingsProvider.GetEmojiSettings().EmojiList.Select(item => item.Type).Except([EmojiType.None]), type => new(type));
        AddMissing(phraseStates, SettingsProvider.GetPhraseSettings().Phrases.Select(item => item.Type).Except([PhraseType.None]), type => new(type));
    }

    /// <summary>Takes over what the first profiles knew of items. They counted stickers from 0.</summary>
    public static void MigrateFrom_0_to_1(ProfileData profile)
    {
        var items = profile.CustomizationProfile;
        // Opened and new are separate marks: a bow in both lists ends up unlocked and not yet
        // seen.
        foreach (var bow in profile.OpenedBows) items.Change(new(CustomizeItemType.Bow, (int)bow), state => state.Unlocked = true);
        foreach (var bow in profile.NewBows) items.Change(new(CustomizeItemType.Bow, (int)bow), state => state.Seen = false);
        // The old hats also held glasses and beards. Find gives the present kind and number, so
        // this loop may change a state in any of those three lists.
        foreach (var hat in profile.OpenedHats) items.Change(OldHats.Find(hat), state => state.Unlocked = true);
        foreach (var hat in profile.NewHats) items.Change(OldHats.Find(hat), state => state.Seen = false);
        // Old sticker 0 becomes 1, old 4 becomes 5.
        foreach (var sticker in profile.OpenedStickers) items.Change(new(CustomizeItemType.Sticker, (int)sticker + 1), state => state.Unlocked = true);
        foreach (var sticker in profile.NewStickers) items.Change(new(CustomizeItemType.Sticker, (int)sticker + 1), state => state.Seen = false);

        var worn = items.currentCustomization;
        worn.bow = profile.CurrentBow;
        // What is worn changes only if the old number leads to an item of the fitting kind;
        // otherwise the present value stays. The same goes for glasses and beard.
        if (OldHats.Find(profile.CurrentHat) is { SkinType: CustomizeItemType.Hat } hatWorn) worn.hat = (HatType)hatWorn.SkinNum;
        if (OldHats.Find(profile.CurrentGlasses) is { SkinType: CustomizeItemType.Glasses } glassesWorn) worn.glasses = (GlassesType)glassesWorn.SkinNum;
        if (OldHats.Find(profile.CurrentBeard) is { SkinType: CustomizeItemType.Beard } beardWorn) worn.beard = (BeardType)beardWorn.SkinNum;
        // Stickers already placed shift by one as well, to match the states above. A second run
        // would shift them again, so this migration may run only once for a profile.
        profile.StickerPositions = [.. profile.StickerPositions.Select(sticker => sticker with { Type = sticker.Type + 1 })];
    }

    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        // Replaces both lists whatever they hold, unlike NormalizeData, which fills only missing
        // ones.
        profile.CustomizationProfile.currentCustomization.emoji = FullCustomization.DefaultEmoji();
        profile.CustomizationProfile.currentCustomization.phrases = FullCustomization.DefatultPhrases();
    }

    /// <summary>
    /// With items A, B, C and a state for A, it appends B and C at the end; Except also drops
    /// duplicates. States of items that the game no longer has remain. ToArray completes the query,
    /// which reads the list, before AddRange changes that list.
    /// </summary>
    private static void AddMissing<TState, T>(List<TState> states, IEnumerable<T> items, Func<T, TState> make) where TState : CustomizationItemState<T> where T : struct, Enum =>
        states.AddRange(items.Except(states.Select(state => state.type)).Select(make).ToArray());

    private void Change(SkinObject? item, Action<CustomizationItemState> change)
    {
        // An old item without a counterpart, or one without a state, is logged and skipped, so one
        // lost item doesn't stop the migration.
        if (item is not null && GetState(item.SkinType, item.SkinNum) is { } state) change(state);
        else this.LogCustomization($"{item?.ToString() ?? "an old item"} of a first profile is absent now", LogLevel.Warning);
    }

    /// <summary>
    /// The lists are seen through their common base type. An unknown kind gives an empty sequence,
    /// so GetState answers null instead of throwing.
    /// </summary>
    private IEnumerable<CustomizationItemState> StatesOf(CustomizeItemType kind) => kind switch
    {
        CustomizeItemType.Hat => hatStates,
        CustomizeItemType.Glasses => glassesStates,
        CustomizeItemType.Beard => beardStates,
        CustomizeItemType.Bow => bowStates,
        CustomizeItemType.Sticker => stickerStates,
        CustomizeItemType.Emoji => emojiStates,
        CustomizeItemType.Phrase => phraseStates,
        _ => [],
    };
}
