namespace Kelthorn.Tools.Economy.Model;

/// <summary>Everything that a new player owns.</summary>
internal static class StartingInventory
{
    public static readonly (ResourceType Kind, int Amount)[] Resources = [(ResourceType.Coins, 60), (ResourceType.Gems, 30)];
    public static readonly ArrowheadType[] Arrows = [ArrowheadType.Empty, ArrowheadType.Shard, ArrowheadType.Laser];

    /// <summary>Names of a new player's customisation items.</summary>
    public static readonly string[] Items =
    [
        "NoHat", "NoGlasses", "NoBeard", "EarsFeather1", "GlassesClassicBlue", "Beard1",
        "StickerStar", "StickerArrow", "StickerHeart", "StickerCloud", "StickerRainbow", "StickerChamomileWhite",
        "StickerPeaceSign", "StickerCat", "StickerFootballBall", "StickerBanana", "StickerSpruceTree", "StickerMusicalNote",
        "EmojiWisplingHello", "EmojiWisplingLaugh", "EmojiWisplingCrying", "EmojiWisplingAngry", "EmojiWisplingGiveUp",
        "PhraseBasic1", "PhraseBasic2", "PhraseBasic3", "PhraseBasic4", "PhraseBasic5", "PhraseBasic6",
    ];
}
