using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

/// <summary>What all items have in common.</summary>
public abstract record CustomizationItemData
{
    [TextKey] public required string LocalizationKey { get; init; }

    /// <summary>NoType for the entry that stands for wearing nothing.</summary>
    public required RarityType Rarity { get; init; }

    [SpriteName] public required string Sprite { get; init; }

    /// <summary>How to get it where it can't be bought; else empty.</summary>
    [TextKey] public required string LockedCode { get; init; }
}
