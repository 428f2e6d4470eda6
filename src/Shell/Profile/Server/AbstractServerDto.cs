namespace Kelthorn.Profile;

/// <summary>What an answer becomes. The members have the names that the server gives them.</summary>
public abstract class AbstractServerDto
{
    /// <summary>Takes over an answer that is no JSON.</summary>
    public virtual void ParseData(byte[] downloadData) { }
}

/// <summary>An answer that nobody reads.</summary>
public class BaseServerDto : AbstractServerDto;

public sealed class AuthenticationDto : BaseServerDto
{
    public string? token { get; set; }

    public string? playerUUID { get; set; }

    public string? username { get; set; }
}
