namespace Kelthorn.Shop;

/// <summary>Stored as a number: never change one.</summary>
public enum DurationPool
{
    None = 0,
    Short = 1,
    Long = 2,
}
