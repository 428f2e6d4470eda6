using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Tests.Profile;

namespace Kelthorn.Tests.App;

/// <summary>Tests that the game reaches its first page despite damaged files, or ends with an error that names the file.</summary>
public sealed class DamagedFilesTest
{
    private Machine machine = null!;

    [SetUp]
    public void SetUp() => machine = new();

    [TearDown]
    public void TearDown() => machine.Dispose();

    [TestCase("preferences.json", """{ "PlaySound": 0, "PlaySound": 1 }""")]
    [TestCase("preferences.json", """{ "install_time": "\ud83d" }""")]
    [TestCase("preferences.json", """[ 1 ]""")]
    [TestCase("preferences.json", """{ "PlaySound": """)]
    [TestCase("client.json", """{ "CloudFolder": "", "CloudFolder": "" }""")]
    [TestCase("client.json", """{ "RemoteConfig": "\ud83d" }""")]
    [TestCase("client.json", """{ "CloudFolders": "" }""")]
    [TestCase("client.json", """{ "Online": "192.168.1.5:7777" }""")]
    [TestCase("client.json", """{ "FlagServerBase": "localhost:8080" }""")]
    [TestCase("client.json", """null""")]
    public void AnInvalidSettingsFileIsSetAside(string file, string content)
    {
        File.WriteAllText(machine.PathOf(file), content);
        Assert.That(Start(), Is.Null);
        Assert.That(Directory.GetFiles(machine.Folder, $"{file}.*.unreadable").Select(File.ReadAllText), Is.EqualTo(new[] { content }));
    }

    [Test]
    public void LevelsAboveTheMaximumAreReduced()
    {
        Start();
        var profile = ProfileManager.Profile;
        profile.IsTutorCompleted = true;
        profile.BowLevel = 16;
        profile.HeartLevel = 99;
        profile.ShieldLevel = 16;
        profile.FlagLevel = 16;
        profile.PlayerLevel = 1000;
        foreach (var arrow in profile.ArrowLevels.Keys) profile.ArrowLevels[arrow] = 16;
        var saving = SaveProvider.SaveNow();
        machine.Await(() => saving.IsCompletedSuccessfully);

        Assert.That(Start(), Is.Null);
        profile = ProfileManager.Profile;
        Assert.That(
            (profile.BowLevel, profile.HeartLevel, profile.ShieldLevel, profile.FlagLevel, profile.ArrowLevels.Values.Max()),
            Is.EqualTo((15, 15, 15, 15, 15)));
        Assert.That(profile.PlayerLevel, Is.EqualTo(ConfigProvider.GetLevelExp().Count));
    }

    /// <summary>The error isn't the profile's fault, so the profile must not be set aside as unreadable.</summary>
    [TestCase("Meta/Gifts/GiftMainSettings")]
    [TestCase("StartProfileSettings")]
    [TestCase("TopMainScreenSettings")]
    public void AnInvalidContentFileEndsTheGameWithItsName(string path)
    {
        Start();
        var saving = SaveProvider.SaveNow();
        machine.Await(() => saving.IsCompletedSuccessfully);
        var originalSource = SettingsProvider.Source;
        SettingsProvider.Source = new DamagedSource(originalSource, path);
        try { Assert.That(ContentException.FindIn(Start())?.File, Is.EqualTo(path)); }
        finally { SettingsProvider.Source = originalSource; }
        Assert.That(Directory.GetFiles(machine.Folder, "*.unreadable"), Is.Empty);
    }

    /// <summary>Starts the game. Returns the error that ended it, or null if the game reached its first page.</summary>
    private Exception? Start()
    {
        machine.Start();
        var game = StartedGame.CreateWithCompletedTutorial();
        var platform = machine.Stage.Stage.Platform;
        try { game.Start(); }
        catch (ContentException error) { return error; }
        machine.Await(() => game.IsFirstPageShown || platform.Failure is not null);
        return platform.Failure;
    }

    private sealed class DamagedSource(ISettingsSource original, string damagedPath) : ISettingsSource
    {
        public T? Get<T>(string path) where T : SettingsRecord =>
            path == damagedPath ? throw new ContentException(path, 3, "is damaged") : original.Get<T>(path);
    }
}
