namespace Kelthorn.Profile;

/// <summary>The mail account by which players send their log to whoever helps.</summary>
public sealed record LogMailSettings
{
    public required string Host { get; init; }

    /// <summary>Where mail is handed in; only with TLS.</summary>
    public int Port { get => field == 0 ? 587 : field; init; }

    /// <summary>The account's address, from which the mail comes.</summary>
    public required string User { get; init; }

    public required string Password { get; init; }

    public required string Receiver { get; init; }

    /// <inheritdoc cref="ClientSettings.ToString"/>
    public override string ToString() => nameof(LogMailSettings);
}
