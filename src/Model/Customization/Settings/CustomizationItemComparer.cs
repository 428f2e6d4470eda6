using Kelthorn.Engine;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

/// <summary>
/// Sorts items for display. Placeholders such as <see cref="HatType.NoHat"/> come first, followed by the rarest items. Items of the same
/// rarity are sorted by name.
/// </summary>
public sealed class CustomizationItemComparer : IComparer<CustomizationItemData>
{
    public static CustomizationItemComparer Default { get; } = new();

    public int Compare(CustomizationItemData? x, CustomizationItemData? y)
    {
        if (x is null || y is null) return (x is null ? 0 : 1) - (y is null ? 0 : 1);
        int order = GetRank(y.Rarity).CompareTo(GetRank(x.Rarity));
        return order != 0 ? order : Typefaces.Culture.CompareInfo.Compare(x.Name, y.Name);
    }

    private static int GetRank(RarityType rarity) => rarity == RarityType.NoType ? int.MaxValue : (int)rarity;
}
