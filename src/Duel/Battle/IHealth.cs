namespace Kelthorn.Battle;

public interface IHealth
{
    float Max { get; }

    float Current { get; }

    /// <summary>From 0 to 1.</summary>
    float Fraction { get; }
}
