using Kelthorn.Profile;

namespace Kelthorn.Tests.Profile;

/// <summary>Tests the settings that can be changed after the game has been released.</summary>
public sealed class RemoteConfigTest
{
    private const string RemoteValues = """
        { "MainMenuShopButtonPosition": 2, "IsBotOnlyMultiplayer": true, "InterstitialMaxViews": "many",
          "AnalyticsConfig": "{\"analytics\":[{\"name\":\"Analytics\",\"blacklist\":[\"Level_Up\"]}]}" }
        """;

    private Machine machine = null!;

    private static RemoteConfigManager Config => RemoteConfigManager.Instance;

    [SetUp]
    public void Begin() => machine = new();

    [TearDown]
    public void End() => machine.Dispose();

    [TestCase(true)]
    [TestCase(false)]
    public void SettingsCanComeFromAFileOrAWebAddress(bool isAddress)
    {
        using var server = new LocalServer();
        server.SetResponse("/config", RemoteValues);
        File.WriteAllText(machine.PathOf("config.json"), RemoteValues);
        Start(isAddress ? $"{server.Address}/config" : "config.json");
        Assert.That(
            Config.GetInt(RemoteConfigKey.MainMenuShopButtonPosition), Is.EqualTo(Config.IsInitialized ? 2 : 5),
            "the default applies until the values are loaded");
        machine.Await(() => Config.IsInitialized);

        Assert.That((Config.GetInt(RemoteConfigKey.MainMenuShopButtonPosition), Config.GetBool(RemoteConfigKey.IsBotOnlyMultiplayer)), Is.EqualTo((2, true)));
        Assert.That(
            (Config.GetInt(RemoteConfigKey.InterstitialMaxViews), Config.GetInt(RemoteConfigKey.PayabilityCheckOfferVersion)),
            Is.EqualTo((0, 1)), "defaults replace values that are missing or not a number");
        Assert.That(Config.GetAnalyticsEventBlackList("ANALYTICS"), Is.EqualTo(new[] { "level_up" }));
        Assert.That(Config.GetAnalyticsEventBlackList("attribution"), Is.Null);
    }

    [TestCase("")]
    [TestCase("missing.json")]
    [TestCase("client.json/")]
    [TestCase("http://127.0.0.1:1/")]
    [TestCase("doubled.json")]
    public void DefaultsApplyIfTheRemoteSettingsCannotBeLoaded(string source)
    {
        File.WriteAllText(machine.PathOf("doubled.json"), """{ "PayabilityCheckOfferVersion": 7, "PayabilityCheckOfferVersion": 8 }""");
        Start(source);
        machine.Await(() => Config.IsInitialized);
        Assert.That((Config.GetInt(RemoteConfigKey.PayabilityCheckOfferVersion), Config.GetString(RemoteConfigKey.None)), Is.EqualTo((1, (string?)null)));
        Assert.That(Config.GetAnalyticsEventBlackList("analytics"), Is.Null);
    }

    private void Start(string source)
    {
        File.WriteAllText(machine.PathOf("client.json"), $$"""{ "RemoteConfig": "{{source}}" }""");
        machine.Start();
        RemoteConfigManager.InitInstanceFromEmptyGameObject();
        Config.Initialize();
    }
}
