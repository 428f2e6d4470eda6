using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Which rooms a search accepts.</summary>
/// <param name="High">Left out if only the lower end of the range has to be the same.</param>
/// <param name="RatingFrom">Both ends of the ratings are included.</param>
[GenerateSerializer, Immutable]
public sealed record RoomFilter([property: Id(0)] int Low, [property: Id(1)] int? High, [property: Id(2)] int RatingFrom, [property: Id(3)] int RatingTo, [property: Id(4)] string Version)
{
    public bool Fits(RoomTags room) =>
        room.Low == Low && (High is null || room.High == High) && room.Rating >= RatingFrom && room.Rating <= RatingTo && room.Version == Version;
}
