using System.Net.Security;
using System.Text;
using Kelthorn.Profile;
using MailKit.Net.Smtp;
using MailKit.Security;
using MimeKit;

namespace Kelthorn.Services;

/// <summary>Sends a log with the player's saved game. Neither leaves this machine unless the mail server has proven its name.</summary>
internal static class LogMail
{
    private const string Attachment = "data.dat";

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(30);

    /// <summary>Says which certificates are good in place of the system; for tests.</summary>
    internal static RemoteCertificateValidationCallback? Trust { get; set; }

    /// <exception cref="Exception">It has not arrived.</exception>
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
                    Content = new MimeContent(attached), FileName = Attachment, ContentTransferEncoding = ContentEncoding.Base64,
                    ContentDisposition = new ContentDisposition(ContentDisposition.Attachment),
                },
            },
        };
        mail.From.Add(MailboxAddress.Parse(account.User));
        mail.To.Add(MailboxAddress.Parse(account.Receiver));
        // Lists of withdrawn certificates are often out of reach, which says nothing about this one.
        using var server = new SmtpClient { CheckCertificateRevocation = false, ServerCertificateValidationCallback = Trust, Timeout = (int)patience.TotalMilliseconds };
        await server.ConnectAsync(account.Host, account.Port, SecureSocketOptions.StartTls).ConfigureAwait(false);
        await server.AuthenticateAsync(Encoding.UTF8, account.User, account.Password).ConfigureAwait(false);
        await server.SendAsync(mail).ConfigureAwait(false);
        await server.DisconnectAsync(quit: true).ConfigureAwait(false);
    }
}
