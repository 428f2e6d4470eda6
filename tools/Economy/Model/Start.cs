namespace Kelthorn.Tools.Economy.Model;

/// <summary>What a new player finds in his bag.</summary>
internal static class Start
{
    public static readonly (Resource Kind, int Amount)[] Resources = [(Resource.Coins, 60), (Resource.Gems, 30)];
    public static readonly Arrowhead[] Arrows = [Arrowhead.Empty, Arrowhead.Shard, Arrowhead.Laser];
    public static readonly string[] Items =
    [
        "NoHat", "NoGlasses", "NoBeard", "EarsFeather1", "GlassesClassicBlue", "Beard1",
        "StickerStar", "StickerArrow", "StickerHeart", "StickerCloud", "StickerRainbow", "StickerChamomileWhite", "StickerPeaceSign", "StickerCat", "StickerFootballBall",
        "StickerBanana", "StickerSpruceTree", "StickerMusicalNote",
        "EmojiWisplingHello", "EmojiWisplingLaugh", "EmojiWisplingCrying", "EmojiWisplingAngry", "EmojiWisplingGiveUp",
        "PhraseBasic1", "PhraseBasic2", "PhraseBasic3", "PhraseBasic4", "PhraseBasic5", "PhraseBasic6",
    ];
}
