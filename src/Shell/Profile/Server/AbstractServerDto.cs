namespace Kelthorn.Profile;

/// <summary>Base class for the content of server responses. The properties have the same names as in the server's JSON.</summary>
public abstract class AbstractServerDto
{
    /// <summary>Reads a response that isn't JSON, such as a picture.</summary>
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
