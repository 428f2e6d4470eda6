namespace Kelthorn.Look;

/// <summary>Seasonal decorations of the camp.</summary>
public enum CampLook
{
    Usual,
    Lanterns,
    Snow,
}
