using System.Text.Json;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tests;

/// <summary>Tests the popups that can appear before the first page when the game starts.</summary>
public sealed class StartUpPopupsTest
{
    private readonly List<OverlayPopupType> shownPopups = [];
    private readonly FakeReleases releases = new();
    private string folder = "", answer = "", popupText = "";
    private StartedGame? game;

    [SetUp]
    public void Begin()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-start-").FullName;
        UpdateManager.Service = releases;
        OverlayPopupController.PopupShown += OnPopupShown;
    }

    [TearDown]
    public void End()
    {
        OverlayPopupController.PopupShown -= OnPopupShown;
        UpdateManager.Service = new ReleaseFile();
        game?.Dispose();
        shownPopups.Clear();
        answer = "";
        SafeFile.DeleteFolder(folder);
    }

    [TestCase("Accept", true, 1)]
    [TestCase("Not now", false, 2)]
    public void NoServerIsContactedBeforeThePlayerAgrees(string pressedButton, bool areServersAllowed, int expectedPopups)
    {
        File.WriteAllText(Path.Combine(folder, "client.json"), """{ "FlagServerBase": "http://127.0.0.1:1", "Online": "http://localhost:1" }""");
        answer = pressedButton;
        Start();
        Assert.That(ClientSettings.Current.FindPlayerServers(), areServersAllowed ? Is.EqualTo(new[] { "127.0.0.1", "localhost" }) : Is.Empty);
        Start();
        Assert.That(shownPopups.Count(static type => type == OverlayPopupType.GDPR), Is.EqualTo(expectedPopups));
    }

    [Test]
    public void NoPopupAppearsWithDefaultSettings()
    {
        UpdateManager.Service = new ReleaseFile();
        Start();
        Assert.That(shownPopups, Is.Empty);
    }

    [Test]
    public void AnOutdatedVersionOpensTheDownloadPageAndChecksAgain()
    {
        var page = new Uri("https://example.org/game");
        releases.Responses.Enqueue(Task.FromResult<AppRelease?>(new(new(99, 1), new(99, 0), page)));
        releases.Responses.Enqueue(Task.FromResult<AppRelease?>(new(new(99, 1), new(0, 1), page)));
        answer = "Update";
        Start();
        Assert.That((shownPopups.Single(), game!.Stage.Stage.Platform.OpenedAddress), Is.EqualTo((OverlayPopupType.UpdateRequired, page.AbsoluteUri)));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void AnUnavailableUpdateServiceHardlyDelaysTheStart(bool isSilent)
    {
        Start();
        double normalStartTime = Time.UnscaledNow;
        Assert.That(game!.Application.Save().Wait(TimeSpan.FromSeconds(60)));
        foreach (string save in Directory.GetFiles(folder, "data*.dat")) File.Delete(save);     // reading them would distort the measured time
        var request = isSilent
            ? new TaskCompletionSource<AppRelease?>().Task
            : Task.FromException<AppRelease?>(new HttpRequestException("No such host."));
        releases.Responses.Enqueue(request);
        Start();
        Assert.That(Time.UnscaledNow, Is.LessThan(normalStartTime + 2.5));
        Assert.That(shownPopups, Is.Empty);
    }

    /// <summary>If the player closes the game without confirming the popup, it must appear again at the next start.</summary>
    [TestCase("nothing", "so this is a new one")]
    [TestCase("the save before", "so you go on from the one before")]
    [TestCase("a backup", "so you go on from your backup")]
    public void AnUnreadableSaveIsReportedUntilThePlayerConfirms(string whatIsLeft, string expectedText)
    {
        string[] saves = [Path.Combine(folder, "data.dat"), Path.Combine(folder, "data2.dat")];
        string cloud = Directory.CreateDirectory(Path.Combine(folder, "cloud")).FullName;
        if (whatIsLeft == "a backup")
            File.WriteAllText(Path.Combine(folder, "client.json"), JsonSerializer.Serialize(new { CloudFolder = cloud }));

        Start();
        for (int i = 0; i < 2; i++) Assert.That(game!.Application.Save().Wait(TimeSpan.FromSeconds(60)));
        game!.Dispose();

        string damagedSave = saves.MaxBy(File.GetLastWriteTimeUtc)!;
        Damage(damagedSave, "damaged");
        if (whatIsLeft != "the save before")
        {
            damagedSave = saves.Single(save => save != damagedSave);
            Damage(damagedSave, "damaged, and larger");
        }

        using (var stage = new HeadlessStage(dataFolder: folder))
        {
            var closedGame = new GameApplication();
            closedGame.Start();
            stage.Await(() => shownPopups.Contains(OverlayPopupType.UnreadableSave));
            Assert.That(closedGame.Save().Wait(TimeSpan.FromSeconds(60)));
        }

        answer = "OK";
        Start();
        Start();
        Assert.That(shownPopups, Is.EqualTo([OverlayPopupType.UnreadableSave, OverlayPopupType.UnreadableSave]));
        Assert.That(popupText, Does.Contain(expectedText).And.Contain($"{damagedSave}."));

        static void Damage(string file, string content)
        {
            var saved = File.GetLastWriteTimeUtc(file);
            File.WriteAllText(file, content);
            File.SetLastWriteTimeUtc(file, saved);          // so that the game still reads the newest save first
        }
    }

    [TestCase("""{ "Newest": "1.2.0", "OldestPlayable": "1.1", "Page": "https://example.org/" }""", true)]
    [TestCase("""{ "Newest": "1.2.0", "OldestPlayable": "1.1", "Page": "http://example.org/" }""", false)]
    [TestCase("""{ "Newest": "1.2.0", "OldestPlayable": "1.1", "Page": "file:///bin/sh" }""", false)]
    [TestCase("""{ "Newest": "new", "OldestPlayable": "1.1", "Page": "https://example.org/" }""", false)]
    [TestCase("""{ "Newest": "1.2.0" }""", false)]
    public void OnlyACompleteResponseWithAnHttpsPageIsAccepted(string response, bool isAccepted) =>
        Assert.That(() => ReleaseFile.Parse(System.Text.Encoding.UTF8.GetBytes(response)), isAccepted ? Throws.Nothing : Throws.Exception);

    private void Start()
    {
        game?.Dispose();
        game = new(dataFolder: folder);
    }

    private void OnPopupShown(OverlayPopupType type)
    {
        shownPopups.Add(type);
        var popup = OverlayPopupController.I.GetPopup(type)!.Object;
        popupText = string.Join(' ', popup.GetAllInChildren<Label>().Select(static label => label.Text));
        if (answer != "")
            popup.GetAllInChildren<Button>().Single(button => button.Object.GetInChildren<Label>()?.Text == answer).OnSubmit();
    }

    private sealed class FakeReleases : IUpdateService
    {
        public Queue<Task<AppRelease?>> Responses { get; } = [];

        public Task<AppRelease?> RequestRelease() => Responses.TryDequeue(out var next) ? next : Task.FromResult<AppRelease?>(null);
    }
}
