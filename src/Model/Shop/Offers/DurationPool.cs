namespace Kelthorn.Shop;

/// <summary>Whether an offer lasts for a short or a long time. Saved as a number, so don't change existing values.</summary>
public enum DurationPool
{
    None = 0,
    Short = 1,
    Long = 2,
}
