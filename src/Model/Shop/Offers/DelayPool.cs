namespace Kelthorn.Shop;

/// <summary>Pool of possible pauses after an offer: short or long. Saved as a number, so don't change existing values.</summary>
public enum DelayPool
{
    None = 0,
    Short = 1,
    Long = 2,
}
