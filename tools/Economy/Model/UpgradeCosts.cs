namespace Kelthorn.Tools.Economy.Model;

/// <summary>Upgrade costs in coins and upgrade cards, by rarity and level.</summary>
internal static class UpgradeCosts
{
    public static readonly RarityType[] Rarities = [RarityType.Normal, RarityType.Rare, RarityType.Epic, RarityType.Legendary];

    /// <summary>Unrounded number of upgrade cards needed for level 2, by rarity.</summary>
    private static readonly float[] baseCards = [5, 2.5f, 1.3f, 1.7f];

    /// <summary>Exponents that determine how quickly the number of upgrade cards grows with the level, by rarity.</summary>
    private static readonly float[] cardExponents = [2.2f, 1.8f, 1.75f, 1.7f];

    /// <summary>Coins needed for level 2, by rarity.</summary>
    private static readonly float[] baseCoins = [20, 30, 45, 60];

    /// <summary>Exponent that determines how quickly the price in coins grows with the level.</summary>
    private const float CoinExponent = 2.05f;

    /// <summary>Returns the number of upgrade cards needed to reach a level from the previous one.</summary>
    public static int Cards(RarityType rarity, int level) =>
        level == 1 ? 1 : RoundToReadable(baseCards[(int)rarity] * MathF.Pow(level - 1, cardExponents[(int)rarity]));

    /// <summary>Returns the number of coins needed to reach a level from the previous one.</summary>
    public static int Coins(RarityType rarity, int level) => level == 1 ? 0 : RoundToReadable(baseCoins[(int)rarity] * MathF.Pow(level - 1, CoinExponent));

    /// <summary>
    /// Rounds a value to a whole number that is easy to read, such as 135 or 4200. Changes values above 20 by at most 2.5%. Never returns
    /// less than 1.
    /// </summary>
    public static int RoundToReadable(float value)
    {
        if (value < 20) return Math.Max(1, (int)MathF.Round(value));
        float digits = MathF.Pow(10, MathF.Floor(MathF.Log10(value)));
        float unit = Math.Max(1, digits / 100 * (value < 5 * digits ? 5 : 10));
        return (int)(MathF.Round(value / unit) * unit);
    }
}
