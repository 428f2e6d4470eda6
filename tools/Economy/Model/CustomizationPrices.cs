namespace Kelthorn.Tools.Economy.Model;

/// <summary>Prices of customisation items. They depend only on the rarity, not on the kind of item.</summary>
internal static class CustomizationPrices
{
    /// <summary>Prices in gems, indexed by rarity.</summary>
    public static readonly int[] Gems = [15, 45, 120, 300];

    /// <summary>Prices in dust, indexed by rarity.</summary>
    public static readonly int[] Dust = [60, 180, 500, 1400];

    /// <summary>Amounts of dust that players receive for an item that they already own, indexed by rarity.</summary>
    public static readonly int[] DustForDuplicate = [5, 15, 45, 120];
}
