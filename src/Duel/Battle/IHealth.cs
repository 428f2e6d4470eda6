namespace Kelthorn.Battle;

/// <summary>Current and maximum points of an archer's health or shield.</summary>
public interface IHealth
{
    float Max { get; }

    float Current { get; }

    /// <summary>The current points as a fraction of <see cref="Max"/>, from 0 to 1.</summary>
    float Fraction { get; }
}
