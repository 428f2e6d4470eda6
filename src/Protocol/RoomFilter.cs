namespace Kelthorn.Protocol;

/// <summary>Which rooms a search accepts.</summary>
/// <param name="High">Left out if only the lower end of the range has to be the same.</param>
/// <param name="RatingFrom">Both ends of the ratings are included.</param>
public sealed record RoomFilter(int Low, int? High, int RatingFrom, int RatingTo, string Version)
{
    public bool Fits(RoomTags room) =>
        room.Low == Low && (High is null || room.High == High) && room.Rating >= RatingFrom && room.Rating <= RatingTo && room.Version == Version;
}
