using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

public sealed record GlassesSettings : CustomizationItemSettings<GlassesData, GlassesType>
{
    [JsonPropertyName("glasses"), MinLength(1)] public required IReadOnlyList<GlassesData> Glasses { get; init; }

    [JsonIgnore] public IReadOnlyList<GlassesData> GlassesDefaultOrder => GetItems();

    protected override IReadOnlyList<GlassesData> All => Glasses;

    protected override int FirstRealId => (int)GlassesType.NoGlasses + 1;

    public GlassesData GetGlasses(GlassesType type) => Find(type);

    public IReadOnlyList<GlassesData> GetGlassesByRarity(RarityType rarity) => GetItems(rarity);
}

public sealed record GlassesData : CustomizationItemData<GlassesType>
{
    /// <summary>Whether a hit can knock the glasses off the archer.</summary>
    public required bool CanDrop { get; init; }

    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Glasses;
}
