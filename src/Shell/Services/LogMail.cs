using System.Net.Security;
using System.Text;
using Kelthorn.Profile;
using MailKit.Net.Smtp;
using MailKit.Security;
using MimeKit;

namespace Kelthorn.Services;

/// <summary>Emails the player's log and saved game to support. Only connects to mail servers with a valid certificate.</summary>
internal static class LogMail
{
    private const string AttachmentName = "data.dat";

    private static readonly TimeSpan timeout = TimeSpan.FromSeconds(30);

    /// <summary>Certificate validation callback for tests, or null for the system's own validation.</summary>
    internal static RemoteCertificateValidationCallback? CertificateCheck { get; set; }

    /// <summary>Sends a log to support by email. The task fails if the email couldn't be sent.</summary>
    /// <param name="account">Mail account to send from, and the recipient.</param>
    /// <param name="subject">Subject of the email.</param>
    /// <param name="log">Log text, sent as the body of the email.</param>
    /// <param name="savedGame">Saved game, sent as an attachment.</param>
    public static async Task Send(LogMailSettings account, string subject, string log, byte[] savedGame)
    {
        using var attached = new MemoryStream(savedGame);
        using var mail = new MimeMessage
        {
            Subject = subject,
            Body = new Multipart("mixed")
            {
                new TextPart("plain") { Text = log },
                new MimePart("application", "octet-stream")
                {
                    Content = new MimeContent(attached),
                    FileName = AttachmentName,
                    ContentTransferEncoding = ContentEncoding.Base64,
                    ContentDisposition = new ContentDisposition(ContentDisposition.Attachment),
                },
            },
        };
        mail.From.Add(MailboxAddress.Parse(account.User));
        mail.To.Add(MailboxAddress.Parse(account.Receiver));

        using var server = new SmtpClient
        {
            // Revocation lists are often unreachable, which doesn't mean that the certificate is invalid.
            CheckCertificateRevocation = false,
            ServerCertificateValidationCallback = CertificateCheck,
            Timeout = (int)timeout.TotalMilliseconds,
        };
        await server.ConnectAsync(account.Host, account.Port, SecureSocketOptions.StartTls).ConfigureAwait(false);
        await server.AuthenticateAsync(Encoding.UTF8, account.User, account.Password).ConfigureAwait(false);
        await server.SendAsync(mail).ConfigureAwait(false);
        await server.DisconnectAsync(quit: true).ConfigureAwait(false);
    }
}
