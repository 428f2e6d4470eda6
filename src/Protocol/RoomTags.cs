using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Room properties used by random searches.</summary>
/// <param name="Strength">Strength of the player who created the room.</param>
/// <param name="Rating">Rating of the player who created the room.</param>
/// <param name="Version">Game version. Only players with the same version can meet.</param>
/// <param name="Low">Minimum strength of an opponent.</param>
/// <param name="High">Maximum strength of an opponent.</param>
[GenerateSerializer, Immutable]
public sealed record RoomTags(
    [property: Id(0)] int Strength, [property: Id(1)] int Rating, [property: Id(2)] string Version, [property: Id(3)] int Low, [property: Id(4)] int High);
