namespace Kelthorn.Look;

/// <summary>Time, wind and headshot reaction of a world, for drawing its scenery.</summary>
/// <param name="Time">Time in seconds.</param>
/// <param name="Wind">Wind from -1 (full wind to the left) to 1 (full wind to the right).</param>
/// <param name="Headshot">Seconds since the last headshot, or a negative number if the world doesn't react to one.</param>
public sealed record SceneryState(float Time, float Wind, float Headshot = -1);
