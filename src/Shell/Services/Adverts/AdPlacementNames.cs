namespace Kelthorn.Services;

/// <summary>Converts advert placements to the names used by external services.</summary>
public static class AdPlacementNames
{
    public static string GetName(AdPlacement placement) => placement.ToString().ToLowerInvariant();
}
