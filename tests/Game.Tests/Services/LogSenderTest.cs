using System.Net.Security;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;
using MimeKit;
using Morvek.Common;

namespace Kelthorn.Tests.Services;

/// <summary>Tests emailing the log to support. The game uses its own mail account for this, not the player's.</summary>
public sealed class LogSenderTest
{
    private string folder = "";
    private StartedGame game = null!;

    [SetUp]
    public void Begin() => folder = Directory.CreateTempSubdirectory("kelthorn-log-").FullName;

    [TearDown]
    public void End()
    {
        LogMail.CertificateCheck = null;
        game.Dispose();
        SafeFile.DeleteFolder(folder);
    }

    /// <summary>
    /// The log may only be sent over an encrypted connection. The test server's certificate is self-signed, so the game must be told to
    /// trust it. Even then, the certificate must contain the server's address.
    /// </summary>
    [TestCase("127.0.0.1", true, true, true)]
    [TestCase("127.0.0.1", true, false, false)]
    [TestCase("elsewhere", true, true, false)]
    [TestCase("127.0.0.1", false, true, false)]
    public void TheLogIsKeptUntilItHasBeenSentWithTheSavedGame(string certificateName, bool hasTls, bool isTrusted, bool isSent)
    {
        using var server = new MailServer(certificateName, hasTls);
        if (isTrusted)
            LogMail.CertificateCheck = (_, _, _, errors) => (errors & ~SslPolicyErrors.RemoteCertificateChainErrors) == SslPolicyErrors.None;
        StartGame(server.Port);
        GameLogger.Log("What was there before", LogChannel.Debug);
        Assert.That(LogSender.I.Lines.Any(static line => line.Text.Contains("What was there before")));

        OverlayPopupController.I.ShowPopup(OverlayPopupType.Error);
        game.Stage.Run(0.5);
        game.Stage.Stage.FindAll<Button>()
            .Single(static button => button.Object.IsActive && button.Object.GetInChildren<Label>()?.Text == "Send the log").OnSubmit();
        GameLogger.Log("What came meanwhile", LogChannel.Debug);
        for (int i = 0; i < 3000 && LogSender.I.State == LogMailState.Sending; i++, Thread.Sleep(5)) game.Stage.Frame();
        game.Stage.Run(0.1);

        Assert.That(IsShown("It’s on its way"), Is.EqualTo(isSent));
        Assert.That(IsShown("That didn’t go out"), Is.EqualTo(!isSent));
        Assert.That(LogSender.I.Lines.Any(static line => line.Text.Contains("What was there before")), Is.EqualTo(!isSent));
        Assert.That(LogSender.I.Lines.Any(static line => line.Text.Contains("What came meanwhile")));
        Assert.That(server.Emails, Has.Count.EqualTo(isSent ? 1 : 0));
        if (!isSent) return;

        var email = MimeMessage.Load(new MemoryStream(System.Text.Encoding.Latin1.GetBytes(server.Emails[0])));
        using var attachment = new MemoryStream();
        ((MimePart)email.Attachments.Single()).Content!.DecodeTo(attachment);
        Assert.That((email.TextBody!.Contains("What was there before"), attachment.Length > 100, $"{email.To}"), Is.EqualTo((true, true, "help@localhost")));
    }

    [Test]
    public void ExceptionsShowASinglePopupAndOldLogLinesAreRemoved()
    {
        StartGame(port: 1);
        game.Stage.AllowsErrors = true;
        int popupCount = 0;
        void OnPopupShown(OverlayPopupType type) => popupCount += type == OverlayPopupType.Error ? 1 : 0;
        OverlayPopupController.PopupShown += OnPopupShown;

        for (int i = 0; i < 2000; i++) Log.Exception(new InvalidOperationException($"Torn {i}"));
        game.Stage.Run(1);
        game.Stage.Run(0.2, new InputEvent.Key(KeyCode.Escape, true), new InputEvent.Key(KeyCode.Escape, false));
        Log.Exception(new InvalidOperationException("Torn again"));
        game.Stage.Run(2);

        OverlayPopupController.PopupShown -= OnPopupShown;
        Assert.That((popupCount, OverlayPopupController.I.HasNoActivePopup()), Is.EqualTo((1, true)));
        Assert.That(LogSender.I.Lines, Has.Count.LessThanOrEqualTo(500));
        Assert.That(LogSender.I.Lines.Any(static line => line.Text.Contains("Torn again")), "the latest lines are kept");
    }

    private bool IsShown(string text) => game.Stage.Stage.FindAll<Label>()
        .Any(label => label.Object.IsActive && label.Text.StartsWith(text, StringComparison.Ordinal));

    private void StartGame(int port)
    {
        File.WriteAllText(
            Path.Combine(folder, "client.json"),
            $$"""{ "LogMail": { "Host": "127.0.0.1", "Port": {{port}}, "User": "game@localhost", "Password": "secret", "Receiver": "help@localhost" } }""");
        game = new(dataFolder: folder);
        Assert.That($"{ClientSettings.Current}{ClientSettings.Current.LogMail}", Does.Not.Contain("secret"));
    }
}
