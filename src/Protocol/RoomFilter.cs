using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Conditions that a room must meet to be found by a random search.</summary>
/// <param name="Low">Required lower end of the room's strength range.</param>
/// <param name="High">Required upper end of the room's strength range, or null to accept any.</param>
/// <param name="RatingFrom">Minimum rating of the player who created the room.</param>
/// <param name="RatingTo">Maximum rating of the player who created the room.</param>
/// <param name="Version">Required version of the game.</param>
[GenerateSerializer, Immutable]
public sealed record RoomFilter(
    [property: Id(0)] int Low, [property: Id(1)] int? High, [property: Id(2)] int RatingFrom, [property: Id(3)] int RatingTo, [property: Id(4)] string Version)
{
    public bool Fits(RoomTags room) =>
        room.Low == Low && (High is null || room.High == High) && room.Rating >= RatingFrom && room.Rating <= RatingTo && room.Version == Version;
}
