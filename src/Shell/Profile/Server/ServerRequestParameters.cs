using System.Net.Http.Headers;
using System.Text;

namespace Kelthorn.Profile;

/// <summary>A request to the flag server or the profile service.</summary>
/// <param name="url">URL of the request, from <see cref="ServerEndpoints"/>.</param>
public sealed class ServerRequestParameters(string url)
{
    private const string FormType = "application/x-www-form-urlencoded";

    public HttpMethod RequestMethod { get; init; }

    public ServerContentType ResponseDataType { get; init; }

    /// <summary>Whether to send the Authorization header from <see cref="ClientSettings.BasicCredential"/>.</summary>
    public bool AuthorizationInclude { get; init; }

    public WebForm FormData { get; init; } = new();

    /// <summary>Request body to send instead of <see cref="FormData"/>. Use this for a form field that must not be URL-encoded.</summary>
    public string? RawData { get; init; }

    /// <summary>Creates the HTTP request. Returns null if the URL is invalid, for example because no server is configured.</summary>
    internal HttpRequestMessage? ToMessage()
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
            return null;

        bool isPost = RequestMethod == HttpMethod.POST;
        var message = new HttpRequestMessage(isPost ? System.Net.Http.HttpMethod.Post : System.Net.Http.HttpMethod.Get, address);
        if (isPost)
            message.Content = RawData is null ? FormData.ToContent() : new StringContent(RawData, Encoding.UTF8, new MediaTypeHeaderValue(FormType));

        bool hasAuthorization = AuthorizationInclude && ResponseDataType != ServerContentType.AUTH_TOKEN;
        if (hasAuthorization && ClientSettings.Current.BasicCredential is { Length: > 0 } credential)
            message.Headers.TryAddWithoutValidation("Authorization", credential);
        return message;
    }
}
