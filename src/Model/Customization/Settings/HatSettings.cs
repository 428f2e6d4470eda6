using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

public sealed record HatSettings : CustomizationItemSettings<HatData, HatType>
{
    [JsonPropertyName("hats"), MinLength(1)] public required IReadOnlyList<HatData> Hats { get; init; }

    [JsonIgnore] public IReadOnlyList<HatData> HatsDefaultOrder => GetItems();

    protected override IReadOnlyList<HatData> All => Hats;

    protected override int FirstRealId => (int)HatType.NoHat + 1;

    public HatData GetHat(HatType type) => Find(type);

    public IReadOnlyList<HatData> GetHatsByRarity(RarityType rarity) => GetItems(rarity);
}

public sealed record HatData : CustomizationItemData<HatType>
{
    public required bool HideGlasses { get; init; }
    public required bool HideBeard { get; init; }

    /// <summary>Whether a hit can knock the hat off the archer.</summary>
    public required bool CanDrop { get; init; }

    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Hat;
}
