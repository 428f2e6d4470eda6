namespace Kelthorn.Services;

/// <summary>What outside services call the places of adverts.</summary>
public static class AdPlacementNames
{
    public static string GetName(AdPlacement placement) => placement.ToString().ToLowerInvariant();
}
