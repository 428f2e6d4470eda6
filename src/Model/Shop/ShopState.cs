using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>What is for sale at the moment. The shop isn't open yet, so no chest is.</summary>
public static class ShopState
{
    /// <summary>Now or at another time.</summary>
    public static bool IsChestSoldInSection(ChestType chest) => false;

    public static bool IsChestInCurrentSection(ChestType chest) => false;

    /// <summary>Until the chest is for sale again, or no longer.</summary>
    public static TimeSpan GetChestSectionTimeLeft(ChestType chest) => TimeSpan.Zero;
}
