using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

public sealed record BowSettings : CustomizationItemSettings<BowData, BowType>
{
    [JsonPropertyName("bows"), MinLength(1)] public required IReadOnlyList<BowData> Bows { get; init; }

    [JsonIgnore] public IReadOnlyList<BowData> BowsDefaultOrder => GetItems();

    protected override IReadOnlyList<BowData> All => Bows;

    protected override int FirstRealId => (int)BowType.BowSimple;

    public BowData GetBow(BowType type) => Find(type);

    public IReadOnlyList<BowData> GetBowsByRarity(RarityType rarity) => GetItems(rarity);
}

public sealed record BowData : CustomizationItemData<BowType>
{
    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Bow;
}
