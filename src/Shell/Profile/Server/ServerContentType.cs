namespace Kelthorn.Profile;

/// <summary>What the body of an answer becomes.</summary>
public enum ServerContentType
{
    JSON = 0,
    IMAGE = 1,

    /// <summary>Nobody reads it.</summary>
    NONE = 2,

    /// <summary>The answer to a login, which never carries an authorization itself.</summary>
    AUTH_TOKEN = 3,
}
