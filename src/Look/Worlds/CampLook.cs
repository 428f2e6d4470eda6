namespace Kelthorn.Look;

/// <summary>How the camp is dressed.</summary>
public enum CampLook
{
    Usual,
    Lanterns,
    Snow,
}
