namespace Kelthorn.Protocol;

/// <summary>Why a player didn't get into a room.</summary>
public enum JoinError : byte
{
    None = 0,

    /// <summary>No room fits the search.</summary>
    NoMatch = 1,

    /// <summary>The room is gone.</summary>
    NotFound = 2,

    /// <summary>Its players have found each other.</summary>
    Closed = 3,
    Full = 4,

    /// <summary>The service doesn't accept such a request.</summary>
    Refused = 5,
}
