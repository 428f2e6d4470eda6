namespace Kelthorn.Services;

/// <summary>Names that external services use for the game's advert placements.</summary>
public static class AdPlacementNames
{
    public static string GetName(AdPlacement placement) => placement.ToString().ToLowerInvariant();
}
