namespace Kelthorn.Services;

/// <summary>Names of the advert placements in external services.</summary>
public static class AdPlacementNames
{
    public static string GetName(AdPlacement placement) => placement.ToString().ToLowerInvariant();
}
