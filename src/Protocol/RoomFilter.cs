using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Conditions that a room must meet to be found by a random search.</summary>
/// <param name="Low">Required value of <see cref="RoomTags.Low"/>, the room's minimum opponent strength.</param>
/// <param name="High">Required value of <see cref="RoomTags.High"/>, the room's maximum opponent strength. Null accepts any value.</param>
/// <param name="RatingFrom">Minimum rating of the player who created the room.</param>
/// <param name="RatingTo">Maximum rating of the player who created the room.</param>
/// <param name="Version">Required game version.</param>
[GenerateSerializer, Immutable]
public sealed record RoomFilter(
    [property: Id(0)] int Low, [property: Id(1)] int? High, [property: Id(2)] int RatingFrom, [property: Id(3)] int RatingTo, [property: Id(4)] string Version)
{
    public bool Fits(RoomTags room) =>
        room.Low == Low && (High is null || room.High == High) && room.Rating >= RatingFrom && room.Rating <= RatingTo && room.Version == Version;
}
