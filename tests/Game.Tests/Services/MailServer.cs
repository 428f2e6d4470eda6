using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Kelthorn.Tests.Services;

/// <summary>Local SMTP server that accepts any login and keeps all emails it receives. Serves one client at a time.</summary>
internal sealed class MailServer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly bool hasTls;

    /// <summary>Creates the server's certificate and starts listening on a free port.</summary>
    /// <param name="hostName">Host name or IP address in the server's self-signed certificate.</param>
    /// <param name="hasTls">Whether the server offers encryption.</param>
    public MailServer(string hostName, bool hasTls)
    {
        this.hasTls = hasTls;
        using var key = RSA.Create(2048);
        var request = new CertificateRequest($"CN={hostName}", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        var names = new SubjectAlternativeNameBuilder();
        if (IPAddress.TryParse(hostName, out var address)) names.AddIpAddress(address);
        else names.AddDnsName(hostName);
        request.CertificateExtensions.Add(names.Build());

        using var selfSigned = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));

        // Windows can't use a private key that only exists in memory.
        Certificate = X509CertificateLoader.LoadPkcs12(selfSigned.Export(X509ContentType.Pkcs12), null);
        listener.Start();
        _ = Serve();
    }

    public X509Certificate2 Certificate { get; }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>The emails received so far, including their headers.</summary>
    public List<string> Emails { get; } = [];

    public void Dispose()
    {
        listener.Stop();
        Certificate.Dispose();
    }

    private async Task Serve()
    {
        try
        {
            while (true)
            {
                using var client = await listener.AcceptTcpClientAsync();
                try { await HandleClient(client.GetStream()); }
                catch (Exception error) when (error is IOException or System.Security.Authentication.AuthenticationException)
                {
                    // The client has disconnected.
                }
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { } // the server has been disposed
    }

    private async Task HandleClient(Stream stream)
    {
        await SendLine(stream, "220 here");

        while (await ReadLine(stream) is { } command)
        {
            switch (command.Split(' ')[0].ToUpperInvariant())
            {
                case "EHLO":
                    bool mustEncrypt = hasTls && stream is not SslStream;
                    await SendLine(stream, mustEncrypt ? "250-here\r\n250 STARTTLS" : "250-here\r\n250 AUTH PLAIN");
                    break;
                case "STARTTLS":
                    await SendLine(stream, "220 go on");
                    var encryptedStream = new SslStream(stream);
                    await encryptedStream.AuthenticateAsServerAsync(Certificate);
                    stream = encryptedStream;
                    break;
                case "AUTH":
                    await SendLine(stream, "235 welcome");
                    break;
                case "DATA":
                    await SendLine(stream, "354 go on");
                    var email = new StringBuilder();
                    while (await ReadLine(stream) is { } text and not ".") email.AppendLine(text);
                    Emails.Add($"{email}");
                    await SendLine(stream, "250 taken");
                    break;
                case "QUIT":
                    await SendLine(stream, "221 bye");
                    return;
                default:
                    await SendLine(stream, "250 fine");
                    break;
            }
        }
    }

    private static async Task SendLine(Stream stream, string text) => await stream.WriteAsync(Encoding.ASCII.GetBytes(text + "\r\n"));

    /// <summary>
    /// Reads the next line, one byte at a time because the data after it may be encrypted. Returns null if the client has disconnected.
    /// </summary>
    private static async Task<string?> ReadLine(Stream stream)
    {
        var text = new StringBuilder();
        byte[] buffer = new byte[1];
        while (await stream.ReadAsync(buffer) == 1)
        {
            if (buffer[0] == '\n') return $"{text}".TrimEnd('\r');
            text.Append((char)buffer[0]);
        }
        return null;
    }
}
