using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

public sealed record EmojiSettings : CustomizationItemSettings<EmojiData, EmojiType>
{
    [JsonPropertyName("emojiList"), MinLength(1)] public required IReadOnlyList<EmojiData> EmojiList { get; init; }

    [JsonIgnore] public IReadOnlyList<EmojiData> EmojiDefaultOrder => GetItems();

    protected override IReadOnlyList<EmojiData> All => EmojiList;

    protected override string ItemName => "Emoji";

    public EmojiData GetEmoji(EmojiType type) => Find(type);

    public IReadOnlyList<EmojiData> GetEmojiByRarity(RarityType rarity) => GetItems(rarity);
}

public sealed record EmojiData : CustomizationItemData<EmojiType>
{
    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Emoji;
}
