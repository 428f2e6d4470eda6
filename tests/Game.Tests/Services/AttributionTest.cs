using Kelthorn.Engine;
using Kelthorn.Services;

namespace Kelthorn.Tests;

public class AttributionTest
{
    private readonly List<string> calls = [];
    private string folder = null!;

    [SetUp]
    public void Begin()
    {
        folder = Directory.CreateTempSubdirectory().FullName;
        calls.Clear();
    }

    [TearDown]
    public void End()
    {
        AttributionService.CreateClient = static () => new AttributionLog();
        SafeFile.DeleteFolder(folder);
    }

    [Test]
    public void ThePlayerIsRegisteredOnceAndEveryLaunchIsCounted()
    {
        AttributionService.CreateClient = () => new RecordingClient(calls);
        for (int i = 0; i < 2; i++) StartGame();
        string[] start = ["key '', store ''", "started", "revenue"];
        Assert.That(calls, Is.EqualTo((string[])[.. start, "af_launch launch_count 1", "af_registration ", .. start, "af_launch launch_count 2"]));
    }

    [Test]
    public void TheGameStartsEvenIfTheClientFails()
    {
        AttributionService.CreateClient = () => new RecordingClient(calls) { IsBroken = true };
        StartGame();
        Assert.That(calls, Is.Empty);
    }

    [Test]
    public void ByDefaultEventsAreOnlyWrittenToALocalFile()
    {
        StartGame();
        Assert.That(
            File.ReadAllText(Path.Combine(folder, "analytics.log")),
            Does.Contain("\"event\":\"af_registration\"").And.Contain("\"event\":\"af_launch\",\"launch_count\":\"1\""));
    }

    private void StartGame()
    {
        using var game = new StartedGame(dataFolder: folder);
        game.Stage.Run(0.2);
        Assert.That(game.Application.Save().Wait(TimeSpan.FromSeconds(20)));
    }

    private sealed class RecordingClient(List<string> calls) : IAttributionClient
    {
        public bool IsBroken { get; init; }

        public void Initialize(string developerKey, string storeId)
        {
            if (IsBroken) throw new InvalidOperationException("The client is broken.");
            calls.Add($"key '{developerKey}', store '{storeId}'");
        }

        public void Start() => calls.Add("started");

        public void StartAdRevenue() => calls.Add("revenue");

        public void SendEvent(string name, IReadOnlyDictionary<string, string> values) =>
            calls.Add($"{name} {string.Join(' ', values.Select(static pair => $"{pair.Key} {pair.Value}"))}");

        public void ReportAdRevenue(string network, double revenue, string currency, IReadOnlyDictionary<string, string> values) => calls.Add(network);
    }
}
