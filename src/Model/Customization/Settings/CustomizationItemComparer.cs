using Kelthorn.Engine;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

/// <summary>The order of all lists of items: first what stands for nothing, then the rarest; by name where they are equally rare.</summary>
public sealed class CustomizationItemComparer : IComparer<CustomizationItemData>
{
    public static CustomizationItemComparer Default { get; } = new();

    public int Compare(CustomizationItemData? x, CustomizationItemData? y)
    {
        if (x is null || y is null) return (x is null ? 0 : 1) - (y is null ? 0 : 1);
        int order = Place(y.Rarity).CompareTo(Place(x.Rarity));
        return order != 0 ? order : Typefaces.Culture.CompareInfo.Compare(x.Name, y.Name);
    }

    private static int Place(RarityType rarity) => rarity == RarityType.NoType ? int.MaxValue : (int)rarity;
}
