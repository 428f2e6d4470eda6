namespace Kelthorn.Look;

/// <summary>Regions of the body, from bottom to top. A move starts in one region and spreads to the others with a short delay.</summary>
public enum BodyRegion { Leg, Hips, Belly, Chest, Head }
