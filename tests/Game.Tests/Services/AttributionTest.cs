using Kelthorn.Engine;
using Kelthorn.Services;

namespace Kelthorn.Tests;

public class AttributionTest
{
    private readonly List<string> told = [];
    private string folder = null!;

    [SetUp]
    public void Begin()
    {
        folder = Directory.CreateTempSubdirectory().FullName;
        told.Clear();
    }

    [TearDown]
    public void End()
    {
        AttributionService.CreateClient = static () => new AttributionLog();
        SafeFile.RemoveFolder(folder);
    }

    [Test]
    public void APlayerIsRegisteredOnceAndEachStartIsCounted()
    {
        AttributionService.CreateClient = () => new Client(told);
        for (int i = 0; i < 2; i++) Start();
        string[] start = ["key '', store ''", "started", "revenue"];
        Assert.That(told, Is.EqualTo((string[])[.. start, "af_launch launch_count 1", "af_registration ", .. start, "af_launch launch_count 2"]));
    }

    [Test]
    public void TheGameStartsAlsoIfTheClientDoesNot()
    {
        AttributionService.CreateClient = () => new Client(told) { IsBroken = true };
        Start();
        Assert.That(told, Is.Empty);
    }

    [Test]
    public void AsShippedItStaysOnThisMachine()
    {
        Start();
        Assert.That(File.ReadAllText(Path.Combine(folder, "analytics.log")), Does.Contain("\"event\":\"af_registration\"").And.Contain("\"event\":\"af_launch\",\"launch_count\":\"1\""));
    }

    private void Start()
    {
        using var game = new StartedGame(dataFolder: folder);
        game.Stage.Run(0.2);
        Assert.That(game.Application.Save().Wait(TimeSpan.FromSeconds(20)));
    }

    private sealed class Client(List<string> told) : IAttributionClient
    {
        public bool IsBroken { get; init; }

        public void Initialize(string developerKey, string storeId)
        {
            if (IsBroken) throw new InvalidOperationException("The client is broken.");
            told.Add($"key '{developerKey}', store '{storeId}'");
        }

        public void Start() => told.Add("started");

        public void StartAdRevenue() => told.Add("revenue");

        public void SendEvent(string name, IReadOnlyDictionary<string, string> values) => told.Add($"{name} {string.Join(' ', values.Select(static pair => $"{pair.Key} {pair.Value}"))}");

        public void ReportAdRevenue(string network, double revenue, string currency, IReadOnlyDictionary<string, string> values) => told.Add(network);
    }
}
