using System.Text.Json;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tests;

/// <summary>Tests the popups that can appear before the first page when the game starts.</summary>
public sealed class StartUpQuestionsTest
{
    private readonly List<OverlayPopupType> asked = [];
    private readonly FakeReleases releases = new();
    private string folder = "", answer = "", text = "";
    private StartedGame? game;

    [SetUp]
    public void Begin()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-start-").FullName;
        UpdateManager.Service = releases;
        OverlayPopupController.PopupShown += Answer;
    }

    [TearDown]
    public void End()
    {
        OverlayPopupController.PopupShown -= Answer;
        UpdateManager.Service = new ReleaseFile();
        game?.Dispose();
        asked.Clear();
        answer = "";
        SafeFile.RemoveFolder(folder);
    }

    [TestCase("Accept", true, 1)]
    [TestCase("Not now", false, 2)]
    public void ServersGetNothingBeforeThePlayerAgrees(string said, bool isAskedThen, int questions)
    {
        File.WriteAllText(Path.Combine(folder, "client.json"), """{ "FlagServerBase": "http://127.0.0.1:1", "Online": "http://localhost:1" }""");
        answer = said;
        Start();
        Assert.That(ClientSettings.Current.FindPlayerServers(), isAskedThen ? Is.EqualTo(new[] { "127.0.0.1", "localhost" }) : Is.Empty);
        Start();
        Assert.That(asked.Count(static type => type == OverlayPopupType.GDPR), Is.EqualTo(questions));
    }

    [Test]
    public void AsShippedThereIsNoQuestion()
    {
        UpdateManager.Service = new ReleaseFile();
        Start();
        Assert.That(asked, Is.Empty);
    }

    [Test]
    public void TooOldVersionLeadsToThePageOfTheNewestUntilItIsGoodEnough()
    {
        var page = new Uri("https://example.org/game");
        releases.Answers.Enqueue(Task.FromResult<AppRelease?>(new(new(99, 1), new(99, 0), page)));
        releases.Answers.Enqueue(Task.FromResult<AppRelease?>(new(new(99, 1), new(0, 1), page)));
        answer = "Update";
        Start();
        Assert.That((asked.Single(), game!.Stage.Stage.Platform.OpenedAddress), Is.EqualTo((OverlayPopupType.UpdateRequired, page.AbsoluteUri)));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void SilentOrBrokenServiceHoldsNobodyUpForLong(bool isSilent)
    {
        Start();
        double usual = Time.UnscaledNow;
        Assert.That(game!.Application.Save().Wait(TimeSpan.FromSeconds(60)));
        foreach (string save in Directory.GetFiles(folder, "data*.dat")) File.Delete(save);     // reading them would distort the measured time
        var request = isSilent
            ? new TaskCompletionSource<AppRelease?>().Task
            : Task.FromException<AppRelease?>(new HttpRequestException("No such host."));
        releases.Answers.Enqueue(request);
        Start();
        Assert.That(Time.UnscaledNow, Is.LessThan(usual + 2.5));
        Assert.That(asked, Is.Empty);
    }

    /// <summary>If the player closes the game without confirming the popup, it has to appear again at the next start.</summary>
    [TestCase("nothing", "so this is a new one")]
    [TestCase("the save before", "so you go on from the one before")]
    [TestCase("a backup", "so you go on from your backup")]
    public void WhoseSaveCantBeReadIsToldUntilHeHasReadIt(string whatIsLeft, string sentence)
    {
        string[] saves = [Path.Combine(folder, "data.dat"), Path.Combine(folder, "data2.dat")];
        string cloud = Directory.CreateDirectory(Path.Combine(folder, "cloud")).FullName;
        if (whatIsLeft == "a backup") File.WriteAllText(Path.Combine(folder, "client.json"), JsonSerializer.Serialize(new { CloudFolder = cloud }));

        Start();
        for (int i = 0; i < 2; i++) Assert.That(game!.Application.Save().Wait(TimeSpan.FromSeconds(60)));
        game!.Dispose();

        string newest = saves.MaxBy(File.GetLastWriteTimeUtc)!;
        Damage(newest, "damaged");
        if (whatIsLeft != "the save before")
        {
            newest = saves.Single(save => save != newest);
            Damage(newest, "damaged, and larger");
        }

        using (var stage = new HeadlessStage(dataFolder: folder))
        {
            var closed = new GameApplication();
            closed.Start();
            stage.Await(() => asked.Contains(OverlayPopupType.UnreadableSave));
            Assert.That(closed.Save().Wait(TimeSpan.FromSeconds(60)));
        }

        answer = "OK";
        Start();
        Start();
        Assert.That(asked, Is.EqualTo([OverlayPopupType.UnreadableSave, OverlayPopupType.UnreadableSave]));
        Assert.That(text, Does.Contain(sentence).And.Contain($"{newest}."));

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
    public void OnlyAWholeAnswerWithASafePageCounts(string answer, bool counts) =>
        Assert.That(() => ReleaseFile.Parse(System.Text.Encoding.UTF8.GetBytes(answer)), counts ? Throws.Nothing : Throws.Exception);

    private void Start()
    {
        game?.Dispose();
        game = new(dataFolder: folder);
    }

    private void Answer(OverlayPopupType type)
    {
        asked.Add(type);
        var popup = OverlayPopupController.I.GetPopup(type)!.Object;
        text = string.Join(' ', popup.GetAllInChildren<Label>().Select(static label => label.Text));
        if (answer != "") popup.GetAllInChildren<Button>().Single(button => button.Object.GetInChildren<Label>()?.Text == answer).OnSubmit();
    }

    private sealed class FakeReleases : IUpdateService
    {
        public Queue<Task<AppRelease?>> Answers { get; } = [];

        public Task<AppRelease?> RequestRelease() => Answers.TryDequeue(out var next) ? next : Task.FromResult<AppRelease?>(null);
    }
}
