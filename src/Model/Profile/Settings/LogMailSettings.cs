namespace Kelthorn.Profile;

/// <summary>Mail account through which players send their logs to support.</summary>
public sealed record LogMailSettings
{
    public required string Host { get; init; }

    /// <summary>SMTP port of the mail server, 587 by default. The connection always uses TLS.</summary>
    public int Port { get => field == 0 ? 587 : field; init; }

    /// <summary>Email address of the account. Also its user name and the sender of the logs.</summary>
    public required string User { get; init; }

    public required string Password { get; init; }

    /// <summary>Email address to which the logs are sent.</summary>
    public required string Receiver { get; init; }

    /// <summary>Returns only the type name, because the password is secret.</summary>
    public override string ToString() => nameof(LogMailSettings);
}
