using System.Diagnostics.CodeAnalysis;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

/// <summary>Dust that lies among the items of a reward.</summary>
public sealed record DustItemData : CustomizationItemData
{
    [SetsRequiredMembers]
    public DustItemData(int amount, RarityType rarity)
    {
        (BaseType, Rarity, LocalizationKey, LockedCode) = (amount, rarity, "", "");
        Sprite = SettingsProvider.GetResourceSettings().ResourceMap.TryGetValue(ResourceType.Dust, out var dust) ? dust.Sprite : "";
    }

    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Dust;

    public override string Name => "Dust";

    public override int BaseType { get; }
}
