using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tests;

/// <summary>What may stand between a player and his game when he starts it.</summary>
public sealed class StartUpQuestionsTest
{
    private readonly List<OverlayPopupType> asked = [];
    private readonly FakeReleases releases = new();
    private string folder = "", answer = "";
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
        TestFolder.Remove(folder);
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
        foreach (string save in Directory.GetFiles(folder, "data*.dat")) File.Delete(save);     // reading takes real time
        releases.Answers.Enqueue(isSilent ? new TaskCompletionSource<AppRelease?>().Task : Task.FromException<AppRelease?>(new HttpRequestException("No such host.")));
        Start();
        Assert.That(Time.UnscaledNow, Is.LessThan(usual + 2.5));
        Assert.That(asked, Is.Empty);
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
        OverlayPopupController.I.GetPopup(type)!.Object.GetAllInChildren<Button>().Single(button => button.Object.GetInChildren<Label>()?.Text == answer).OnSubmit();
    }

    private sealed class FakeReleases : IUpdateService
    {
        public Queue<Task<AppRelease?>> Answers { get; } = [];

        public Task<AppRelease?> RequestRelease() => Answers.TryDequeue(out var next) ? next : Task.FromResult<AppRelease?>(null);
    }
}
