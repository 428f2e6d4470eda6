namespace Kelthorn.Tools.Economy.Model;

/// <summary>By rarity, for things to wear and for stickers alike.</summary>
internal static class Prices
{
    public static readonly int[] Gems = [15, 45, 120, 300];
    public static readonly int[] Dust = [60, 180, 500, 1400];

    /// <summary>For something already owned.</summary>
    public static readonly int[] DustBack = [5, 15, 45, 120];
}
