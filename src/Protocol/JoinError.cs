namespace Kelthorn.Protocol;

/// <summary>Reasons why a player can't join a room.</summary>
public enum JoinError : byte
{
    None = 0,

    /// <summary>No room matches the search.</summary>
    NoMatch = 1,

    /// <summary>The room doesn't exist any more, or the player has no seat to return to.</summary>
    NotFound = 2,

    /// <summary>The room is closed to new players, for example because two players have already met there.</summary>
    Closed = 3,

    /// <summary>The room or the whole service is full.</summary>
    Full = 4,

    /// <summary>The request was invalid, or the service has no capacity for random searches.</summary>
    Refused = 5,
}
