using Orleans;

namespace Kelthorn.Protocol;

/// <summary>What a room is found by.</summary>
/// <param name="Strength">That of the player who made it.</param>
/// <param name="Rating">And his rating.</param>
/// <param name="Version">The game's; only equal ones meet.</param>
/// <param name="Low">The range of strengths that he searches in, with <paramref name="High"/>.</param>
[GenerateSerializer, Immutable]
public sealed record RoomTags([property: Id(0)] int Strength, [property: Id(1)] int Rating, [property: Id(2)] string Version, [property: Id(3)] int Low, [property: Id(4)] int High);
