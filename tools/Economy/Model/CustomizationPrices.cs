namespace Kelthorn.Tools.Economy.Model;

/// <summary>Prices of customisation items, which depend only on the rarity and not on the kind of item.</summary>
internal static class CustomizationPrices
{
    /// <summary>Price in gems, by rarity.</summary>
    public static readonly int[] Gems = [15, 45, 120, 300];

    /// <summary>Price in dust, by rarity.</summary>
    public static readonly int[] Dust = [60, 180, 500, 1400];

    /// <summary>Amount of dust that players receive for an item that they already own, by rarity.</summary>
    public static readonly int[] DustForDuplicate = [5, 15, 45, 120];
}
