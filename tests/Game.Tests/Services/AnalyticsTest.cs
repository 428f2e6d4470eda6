/*
 * Tests which events reach the analytics log, using a simulated machine whose files survive a
 * restart of the game. Each test starts the game, waits for its first page, triggers events and
 * reads the log from disk.
 */
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Tests.Profile;

namespace Kelthorn.Tests;

public class AnalyticsTest
{
    [Test]
    public void TheInstallIsReportedOnceAndEveryLaunchToo()
    {
        using var machine = new Machine();
        // The second round starts from the files of the first, which is how a later launch differs
        // from an install.
        for (int start = 0; start < 2; start++)
        {
            machine.Start();
            var game = StartedGame.CreateWithCompletedTutorial();
            game.Start();
            machine.Await(() => game.IsFirstPageShown);
            ProfileManager.AddResource(ResourceType.Coins, 50, ResourceGainSource.VersusScreenAfterBattle);
            ProfileManager.SpendResource(ResourceType.Coins, 20, new ArenaSpendPlace(3));
            machine.Stage.Run(0.1);
            var saved = SaveProvider.SaveNow();
            // The save must be finished before the next start, or the second launch could look
            // like a new install.
            machine.Await(() => saved.IsCompleted);
        }

        string[] events = File.ReadAllLines(machine.PathOf("analytics.log"));
        // Installing and starting the game count once over both rounds, launching and spending
        // once per round.
        Assert.That((Count("install"), Count("launch"), Count("start_game"), Count("currency_spent")), Is.EqualTo((1, 2, 1, 2)));
        Assert.That(events.First(line => line.Contains("currency_spent")), Does.Contain("\"value\":\"20\",\"item_id\":\"arena_3\""));

        int Count(string name) => events.Count(line => line.Contains($"\"event\":\"{name}\""));
    }

    [Test]
    public void EventsBlockedByTheRemoteConfigAreNotReported()
    {
        using var machine = new Machine();
        File.WriteAllText(machine.PathOf("client.json"), """{ "RemoteConfig": "remote.json" }""");
        // The analytics settings are a JSON text inside a JSON value, hence the escaped quotes.
        // Both files must exist before the machine starts.
        File.WriteAllText(
            machine.PathOf("remote.json"),
            """{ "AnalyticsConfig": "{\"analytics\":[{\"name\":\"analytics\",\"blacklist\":[\"level_up\"]}]}" }""");
        machine.Start();
        var game = StartedGame.CreateWithCompletedTutorial();
        game.Start();
        machine.Await(() => game.IsFirstPageShown);
        AnalyticsAggregator.LogLevelUp(2);
        // This event isn't blocked. Finding it in the log shows that reporting works and that only
        // the level event was held back.
        AnalyticsAggregator.LogCancelSearch(1);
        machine.Stage.Frames(1);
        Assert.That(File.ReadAllText(machine.PathOf("analytics.log")), Does.Contain("cancel_search").And.Not.Contain("level_up"));
    }
}
