namespace Kelthorn.Rewards;

/// <summary>In which order the cards of a chest or gift are booked and turned: the rarer, the nearer to the middle.</summary>
public static class CardOrder
{
    public static IEnumerable<T> Arrange<T>(IEnumerable<T> cards, Func<T, RarityType> rarity)
    {
        T[] rising = [.. cards.OrderBy(rarity)];
        return [.. rising.Where(static (_, i) => i % 2 == 0), .. rising.Where(static (_, i) => i % 2 == 1).Reverse()];
    }
}
