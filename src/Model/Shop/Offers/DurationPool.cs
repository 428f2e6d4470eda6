namespace Kelthorn.Shop;

/// <summary>Pool of possible offer durations: short or long. Saved as a number, so don't change existing values.</summary>
public enum DurationPool
{
    None = 0,
    Short = 1,
    Long = 2,
}
