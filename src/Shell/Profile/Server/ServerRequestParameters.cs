using System.Net.Http.Headers;
using System.Text;

namespace Kelthorn.Profile;

/// <summary>One request to a server.</summary>
/// <param name="url">The address.</param>
public sealed class ServerRequestParameters(string url)
{
    private const string FormType = "application/x-www-form-urlencoded";

    public HttpMethod RequestMethod { get; init; }

    public ServerContentType ResponseDataType { get; init; }

    /// <summary>Whether the client's credential goes along.</summary>
    public bool AuthorizationInclude { get; init; }

    public WebForm FormData { get; init; } = new();

    /// <summary>A body that takes the form's place: one field that isn't escaped as forms are.</summary>
    public string? RawData { get; init; }

    /// <summary>Null without an address to send it to.</summary>
    internal HttpRequestMessage? ToMessage()
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https")) return null;
        bool isPost = RequestMethod == HttpMethod.POST;
        var message = new HttpRequestMessage(isPost ? System.Net.Http.HttpMethod.Post : System.Net.Http.HttpMethod.Get, address);
        if (isPost) message.Content = RawData is null ? FormData.ToContent() : new StringContent(RawData, Encoding.UTF8, new MediaTypeHeaderValue(FormType));
        if (AuthorizationInclude && ResponseDataType != ServerContentType.AUTH_TOKEN && ClientSettings.Current.BasicCredential is { Length: > 0 } credential)
            message.Headers.TryAddWithoutValidation("Authorization", credential);
        return message;
    }
}
