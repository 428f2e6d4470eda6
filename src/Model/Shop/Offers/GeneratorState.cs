namespace Kelthorn.Shop;

/// <summary>How the next offer is found. Stored as a number: never change one.</summary>
public enum GeneratorState
{
    None = 0,

    /// <summary>The one that follows the last.</summary>
    UseLinks = 1,
    UseCascades = 2,
}
