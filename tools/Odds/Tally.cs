namespace Kelthorn.Tools.Odds;

/// <summary>Compares the drop chance shown to players for a chest reward with how often chests actually contain it.</summary>
internal sealed class Tally
{
    /// <summary>Expected number of chests with the reward, and its variance.</summary>
    private double expectedCount, variance;
    private int openings, actualCount;

    /// <summary>Average chance that players were shown, from 0 to 1.</summary>
    public double PromisedChance => expectedCount / openings;

    /// <summary>Fraction of the opened chests that contained the reward.</summary>
    public double ActualFrequency => (double)actualCount / openings;

    /// <summary>
    /// Difference between the expected and the actual number of rewards, in standard deviations. Infinite if a chance of 0 or 1 turned out
    /// to be wrong.
    /// </summary>
    public double Deviation
    {
        get
        {
            double difference = Math.Abs(actualCount - expectedCount);
            bool isRoundingError = difference < 1e-6 * openings;
            return isRoundingError ? 0 : difference / Math.Sqrt(variance);
        }
    }

    /// <summary>Adds the result of opening one chest.</summary>
    /// <param name="chance">Chance that was shown before the chest was opened, from 0 to 1.</param>
    /// <param name="isFound">Whether the chest contained the reward.</param>
    public void Add(double chance, bool isFound)
    {
        openings++;
        expectedCount += chance;
        variance += chance * (1 - chance);
        if (isFound) actualCount++;
    }
}
