namespace Kelthorn.Profile;

/// <summary>How a request is sent; all but POST go out as a GET.</summary>
public enum HttpMethod
{
    GET = 0,
    POST = 1,
    PUT = 2,
    UPDATE = 3,
    DELETE = 4,
}
