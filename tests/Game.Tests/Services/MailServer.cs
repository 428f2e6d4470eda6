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

    /// <param name="name">Host name or IP address in the server's certificate, which the server signs itself.</param>
    /// <param name="hasTls">Whether the server offers encryption.</param>
    public MailServer(string name, bool hasTls)
    {
        this.hasTls = hasTls;
        using var key = RSA.Create(2048);
        var request = new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        var names = new SubjectAlternativeNameBuilder();
        if (IPAddress.TryParse(name, out var address)) names.AddIpAddress(address);
        else names.AddDnsName(name);
        request.CertificateExtensions.Add(names.Build());

        using var fresh = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));

        // Windows can't use a private key that only exists in memory.
        Certificate = X509CertificateLoader.LoadPkcs12(fresh.Export(X509ContentType.Pkcs12), null);
        listener.Start();
        _ = Serve();
    }

    public X509Certificate2 Certificate { get; }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>The emails received so far, including their headers.</summary>
    public List<string> Letters { get; } = [];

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
                try { await Talk(client.GetStream()); }
                catch (Exception error) when (error is IOException or System.Security.Authentication.AuthenticationException) { }  // the client has disconnected
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }                                  // the server has been disposed
    }

    private async Task Talk(Stream line)
    {
        await Say(line, "220 here");
        while (await Hear(line) is { } said)
        {
            switch (said.Split(' ')[0].ToUpperInvariant())
            {
                case "EHLO":
                    await Say(line, line is SslStream ? "250-here\r\n250 AUTH PLAIN" : hasTls ? "250-here\r\n250 STARTTLS" : "250-here\r\n250 AUTH PLAIN");
                    break;
                case "STARTTLS":
                    await Say(line, "220 go on");
                    var secured = new SslStream(line);
                    await secured.AuthenticateAsServerAsync(Certificate);
                    line = secured;
                    break;
                case "AUTH":
                    await Say(line, "235 welcome");
                    break;
                case "DATA":
                    await Say(line, "354 go on");
                    var letter = new StringBuilder();
                    while (await Hear(line) is { } text and not ".") letter.AppendLine(text);
                    Letters.Add($"{letter}");
                    await Say(line, "250 taken");
                    break;
                case "QUIT":
                    await Say(line, "221 bye");
                    return;
                default:
                    await Say(line, "250 fine");
                    break;
            }
        }
    }

    private static async Task Say(Stream line, string text) => await line.WriteAsync(Encoding.ASCII.GetBytes(text + "\r\n"));

    /// <summary>
    /// Returns the next line, or null if the client has disconnected. Reads single bytes, because the data after the line may be encrypted.
    /// </summary>
    private static async Task<string?> Hear(Stream line)
    {
        var text = new StringBuilder();
        byte[] one = new byte[1];
        while (await line.ReadAsync(one) == 1)
        {
            if (one[0] == '\n') return $"{text}".TrimEnd('\r');
            text.Append((char)one[0]);
        }
        return null;
    }
}
