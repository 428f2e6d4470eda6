using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>What is for sale at the moment. The shop isn't open yet, so no chest is.</summary>
public static class ShopState
{
    /// <summary>How the shop sells a kind of chest; nothing if it never does. The gallery and tests can open one.</summary>
    public static Func<ChestType, ChestSale?> Chests { get; set; } = static _ => null;

    /// <summary>Now or at another time.</summary>
    public static bool IsChestSoldInSection(ChestType chest) => Chests(chest) is not null;

    public static bool IsChestInCurrentSection(ChestType chest) => Chests(chest) is { IsNow: true };

    /// <summary>Until the chest is for sale again, or no longer.</summary>
    public static TimeSpan GetChestSectionTimeLeft(ChestType chest) => Chests(chest)?.TimeLeft ?? TimeSpan.Zero;
}

/// <param name="TimeLeft">Until that changes.</param>
public readonly record struct ChestSale(bool IsNow, TimeSpan TimeLeft);
