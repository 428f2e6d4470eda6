using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

public sealed record PhraseSettings : CustomizationItemSettings<PhraseData, PhraseType>
{
    [JsonPropertyName("phrases"), MinLength(1)] public required IReadOnlyList<PhraseData> Phrases { get; init; }

    [JsonIgnore] public IReadOnlyList<PhraseData> PhraseDefaultOrder => GetItems();

    protected override IReadOnlyList<PhraseData> All => Phrases;

    public PhraseData GetPhrase(PhraseType type) => Find(type);

    public IReadOnlyList<PhraseData> GetPhrasesByRarity(RarityType rarity) => GetItems(rarity);
}

public sealed record PhraseData : CustomizationItemData<PhraseType>
{
    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Phrase;
}
