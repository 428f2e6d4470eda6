using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Customization;

public sealed record BeardSettings : CustomizationItemSettings<BeardData, BeardType>
{
    [JsonPropertyName("beards"), MinLength(1)] public required IReadOnlyList<BeardData> Beards { get; init; }

    [JsonIgnore] public IReadOnlyList<BeardData> BeardsDefaultOrder => GetItems();

    protected override IReadOnlyList<BeardData> All => Beards;

    protected override int FirstRealId => (int)BeardType.NoBeard + 1;

    public BeardData GetBeard(BeardType type) => Find(type, LogChannel.Customization);

    public IReadOnlyList<BeardData> GetBeardsByRarity(RarityType rarity) => GetItems(rarity);
}

public sealed record BeardData : CustomizationItemData<BeardType>
{
    /// <summary>Whether a hit can knock the beard off the archer.</summary>
    public required bool CanDrop { get; init; }

    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Beard;
}
