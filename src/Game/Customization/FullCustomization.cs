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
}
