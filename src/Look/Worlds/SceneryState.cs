namespace Kelthorn.Look;

/// <summary>A moment of the world behind the battle: seconds, wind from -1 to 1, and how long ago a headshot was (below 0: none).</summary>
public sealed record SceneryState(float Time, float Wind, float Headshot = -1);
