namespace Kelthorn.Profile;

/// <summary>HTTP method of a request. Only GET and POST are supported. All other values are sent as GET.</summary>
public enum HttpMethod
{
    GET = 0,
    POST = 1,
    PUT = 2,
    UPDATE = 3,
    DELETE = 4,
}
