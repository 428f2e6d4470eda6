namespace Kelthorn.Profile;

/// <summary>Expected content type of a server response.</summary>
public enum ServerContentType
{
    JSON = 0,
    IMAGE = 1,

    /// <summary>Content that the game ignores. It must still be valid JSON or empty.</summary>
    NONE = 2,

    /// <summary>The response to a login. Login requests never include an Authorization header.</summary>
    AUTH_TOKEN = 3,
}
