namespace Kelthorn.Profile;

/// <summary>Base class for server responses. Property names match the server's JSON.</summary>
public abstract class AbstractServerDto
{
    /// <summary>Parses a response that isn't JSON, such as an image. Does nothing by default.</summary>
    public virtual void ParseData(byte[] downloadData) { }
}

/// <summary>Response whose content the game ignores.</summary>
public class BaseServerDto : AbstractServerDto;

/// <summary>Response to a successful login.</summary>
public sealed class AuthenticationDto : BaseServerDto
{
    public string? token { get; set; }

    public string? playerUUID { get; set; }

    public string? username { get; set; }
}
