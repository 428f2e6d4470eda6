namespace Kelthorn.Rewards;

/// <summary>Determines the order in which the cards of a chest or gift are granted and revealed.</summary>
public static class CardOrder
{
    /// <summary>Arranges cards so that the rarest are in the centre and the most common at both ends.</summary>
    public static IEnumerable<T> Arrange<T>(IEnumerable<T> cards, Func<T, RarityType> rarity)
    {
        T[] sortedCards = [.. cards.OrderBy(rarity)];
        return [.. sortedCards.Where(static (_, i) => i % 2 == 0), .. sortedCards.Where(static (_, i) => i % 2 == 1).Reverse()];
    }
}
