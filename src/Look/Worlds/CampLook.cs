namespace Kelthorn.Look;

/// <summary>Seasonal decorations of the camp on the home page.</summary>
public enum CampLook
{
    /// <summary>No decorations.</summary>
    Usual,
    Lanterns,
    Snow,
}
