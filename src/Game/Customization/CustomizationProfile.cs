namespace Kelthorn.Customization;

/// <summary>The things to wear and to say that the player owns, and what his archer wears now.</summary>
public sealed class CustomizationProfile
{
    public List<HatState> hatStates { get; set; } = [];

    public List<GlassesState> glassesStates { get; set; } = [];

    public List<BeardState> beardStates { get; set; } = [];

    public List<BowState> bowStates { get; set; } = [];

    public List<StickerState> stickerStates { get; set; } = [];

    public List<EmojiState> emojiStates { get; set; } = [];

    public List<PhraseState> phraseStates { get; set; } = [];

    public FullCustomization currentCustomization { get; set; } = new();
}
