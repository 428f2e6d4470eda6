namespace Kelthorn.Shop;

/// <summary>How the next basic offer is chosen. Saved as a number, so don't change existing values.</summary>
public enum GeneratorState
{
    None = 0,

    /// <summary>The settings of the previous offer determine the next one.</summary>
    UseLinks = 1,

    /// <summary>
    /// The player has moved to another spending tier. The next offer is the <see cref="SpendingCascade.FirstOffer"/> of that tier.
    /// </summary>
    UseCascades = 2,
}
