using System.Diagnostics.CodeAnalysis;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

/// <summary>An amount of dust, represented as an item so that chests and rewards can contain it.</summary>
public sealed record DustItemData : CustomizationItemData
{
    [SetsRequiredMembers]
    public DustItemData(int amount, RarityType rarity)
    {
        BaseType = amount;
        Rarity = rarity;
        LocalizationKey = "";
        LockedCode = "";
        Sprite = SettingsProvider.GetResourceSettings().ResourceMap.TryGetValue(ResourceType.Dust, out var dust) ? dust.Sprite : "";
    }

    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Dust;

    public override string Name => "Dust";

    public override int BaseType { get; }
}
