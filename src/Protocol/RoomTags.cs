namespace Kelthorn.Protocol;

/// <summary>What a room is found by.</summary>
/// <param name="Strength">That of the player who made it.</param>
/// <param name="Rating">And his rating.</param>
/// <param name="Version">The game's; only equal ones meet.</param>
/// <param name="Low">The range of strengths that he searches in, with <paramref name="High"/>.</param>
public sealed record RoomTags(int Strength, int Rating, string Version, int Low, int High);
