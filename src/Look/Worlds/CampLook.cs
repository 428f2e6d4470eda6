namespace Kelthorn.Look;

/// <summary>Seasonal decorations of the camp.</summary>
public enum CampLook
{
    /// <summary>No decorations.</summary>
    Usual,
    Lanterns,
    Snow,
}
