namespace Kelthorn.Tools.Economy.Model;

/// <summary>What a level costs: coins, and cards of the thing itself. The rarer the card, the fewer.</summary>
internal static class Costs
{
    public static readonly RarityType[] Rarities = [RarityType.Normal, RarityType.Rare, RarityType.Epic, RarityType.Legendary];

    // For the second level, and how steeply it grows; by rarity
    private static readonly float[] cards = [5, 2.5f, 1.3f, 1.7f], cardPower = [2.2f, 1.8f, 1.75f, 1.7f];
    private static readonly float[] coins = [20, 30, 45, 60];
    private const float CoinPower = 2.05f;

    public static int Cards(RarityType rarity, int level) =>
        level == 1 ? 1 : Nice(cards[(int)rarity] * MathF.Pow(level - 1, cardPower[(int)rarity]));

    public static int Coins(RarityType rarity, int level) => level == 1 ? 0 : Nice(coins[(int)rarity] * MathF.Pow(level - 1, CoinPower));

    /// <summary>A number that is easy to read, within two hundredths of the value.</summary>
    public static int Nice(float value)
    {
        if (value < 20) return Math.Max(1, (int)MathF.Round(value));
        float digits = MathF.Pow(10, MathF.Floor(MathF.Log10(value)));
        float unit = Math.Max(1, digits / 100 * (value < 5 * digits ? 5 : 10));
        return (int)(MathF.Round(value / unit) * unit);
    }
}
