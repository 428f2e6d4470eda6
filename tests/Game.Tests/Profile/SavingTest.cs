using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tests.Profile;

/// <summary>Tests that the player's progress is saved safely and is loaded at the next start.</summary>
public sealed class SavingTest
{
    private const string FirstFile = "data.dat", SecondFile = "data2.dat";

    private readonly List<bool> saveResults = [];
    private Machine machine = null!;
    private int errorPopupCount;

    [SetUp]
    public void Begin()
    {
        machine = new();
        saveResults.Clear();
        errorPopupCount = 0;
        SaveProvider.SaveCompleted += saveResults.Add;
        OverlayPopupController.PopupShown += CountErrorPopup;
    }

    [TearDown]
    public void End()
    {
        SaveProvider.SaveCompleted -= saveResults.Add;
        OverlayPopupController.PopupShown -= CountErrorPopup;
        PlayerDataSaver.OpenTimeout = TimeSpan.FromSeconds(10);
        machine.Dispose();
    }

    [Test]
    public void TheTwoSaveFilesAreWrittenAlternately()
    {
        Start();
        var writtenFiles = new List<string>();
        for (int i = 1; i <= 3; i++)
        {
            Save(level: i);
            writtenFiles.Add(GetSaveFiles().MaxBy(File.GetLastWriteTimeUtc)!);
        }
        Assert.That(writtenFiles.Select(Path.GetFileName), Is.EqualTo(new[] { SecondFile, FirstFile, SecondFile }));

        Start();
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(3));
        Save(level: 4);
        Assert.That(
            File.GetLastWriteTimeUtc(machine.PathOf(FirstFile)), Is.GreaterThan(File.GetLastWriteTimeUtc(machine.PathOf(SecondFile))),
            "the loaded file isn't overwritten");
    }

    [Test]
    public void SeveralRequestsAreCombinedIntoOneSaveAcrossSceneChanges()
    {
        Start();
        machine.Stage.Stage.Scenes.Register("next", () => { });
        for (int i = 0; i < 5; i++)
        {
            SaveProvider.Save(withCloud: false);
            machine.Stage.Frames(1);
            Assert.That(GetSaveFiles(), Is.Empty);
        }
        machine.Stage.Stage.Scenes.Load("next");
        machine.Await(() => saveResults.Count > 0);
        machine.Stage.Frames(30);
        Assert.That((saveResults.Count, GetSaveFiles().Length), Is.EqualTo((1, 1)));
    }

    /// <summary>After the clock has been set back, the newer file could look like the older one.</summary>
    [Test]
    public void TheNewestProfileIsFoundIfTheClockWasSetBack()
    {
        Start();
        Save(level: 1);
        File.SetLastWriteTimeUtc(GetSaveFiles()[0], DateTime.UtcNow.AddYears(1));
        Save(level: 2);
        Start();
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(2));
    }

    /// <summary>
    /// Some file systems, such as those of USB sticks, only store times in steps of two seconds. Saves can follow each other faster.
    /// </summary>
    [Test]
    public void TheNewestProfileIsFoundIfFileTimesAreRoundedToTwoSeconds()
    {
        Start();
        for (int i = 1; i <= 4; i++)
        {
            Save(level: i);
            foreach (string file in GetSaveFiles())
            {
                var time = File.GetLastWriteTimeUtc(file);
                File.SetLastWriteTimeUtc(file, time.AddTicks(-(time.Ticks % TimeSpan.FromSeconds(2).Ticks)));
            }
            if (i < 3) continue;
            Start();
            Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(i));
        }
    }

    /// <summary>Decoding times out after ten seconds of game time. On a slow machine, the game then has to try again.</summary>
    [Test]
    public void LoadingIsRepeatedAfterATimeout()
    {
        Start();
        Save(level: 7);
        machine.Start();
        var provider = new SaveProvider();
        provider.Initialize();
        for (int i = 0; i < 110; i++) machine.Stage.Frame(seconds: 0.1);
        machine.Await(() => provider.IsInitialized);
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(7));
    }

    [TestCase("cut off")]
    [TestCase("changed")]
    [TestCase("foreign")]
    public void AnUnreadableFileIsKeptAndTheOtherOneIsLoaded(string damage)
    {
        Start();
        Save(level: 1);
        Save(level: 2);
        string newestFile = machine.PathOf(FirstFile);
        byte[] validContent = File.ReadAllBytes(newestFile), damagedContent = damage switch
        {
            "cut off" => validContent[..^100],
            "changed" => [.. validContent[..1000], .. new byte[2000], .. validContent[3000..]],
            _ => [1, 2, 3],
        };
        File.WriteAllBytes(newestFile, damagedContent);

        Start();
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(1));
        Save(level: 3);
        Assert.That(Directory.GetFiles(machine.Folder, "*.unreadable").Select(File.ReadAllBytes), Is.EqualTo(new[] { damagedContent }));
    }

    /// <summary>The player has started an older version of the game than last time, perhaps from a different folder.</summary>
    [TestCase(true)]
    [TestCase(false)]
    public void TheGameDoesNotStartWithASaveFromALaterVersion(bool hasKnownFormat)
    {
        Start();
        Save(level: 1);
        if (hasKnownFormat) ProfileManager.Profile.LastAppVersion = "99.0";
        else ProfileManager.Profile.ProfileVersion = ProfileMigrator.CurrentVersion + 1;
        Save(level: 2);
        var contentsBefore = GetSaveFiles().ToDictionary(path => path, File.ReadAllBytes);

        machine.Start();
        new SaveProvider().Initialize();
        machine.Await(() => machine.Stage.Stage.Platform.Failure is not null);
        Assert.That(machine.Stage.Stage.Platform.Failure, Is.TypeOf<StartException>().With.Property("TextKey").EqualTo("lbl_start_newer"));
        Assert.That(Directory.GetFiles(machine.Folder, "data*").ToDictionary(path => path, File.ReadAllBytes), Is.EqualTo(contentsBefore));
    }

    /// <summary>Another program, such as a virus scanner or a cloud drive, has locked the newer save file.</summary>
    [TestCase(true)]
    [TestCase(false)]
    public void ALockedSaveFileIsWaitedForAndNeverReplaced(bool isUnlockedInTime)
    {
        Start();
        Save(level: 1);
        Save(level: 2);
        var contentsBefore = GetSaveFiles().ToDictionary(path => path, File.ReadAllBytes);
        var fileLock = new FileStream(machine.PathOf(FirstFile), FileMode.Open, FileAccess.Read, FileShare.None);

        machine.Start();
        PlayerDataSaver.OpenTimeout = TimeSpan.FromSeconds(isUnlockedInTime ? 10 : 0.3);
        var provider = new SaveProvider();
        provider.Initialize();
        if (isUnlockedInTime) Task.Delay(500).ContinueWith(_ => fileLock.Dispose());
        machine.Await(() => provider.IsInitialized || machine.Stage.Stage.Platform.Failure is not null);

        Assert.That(
            machine.Stage.Stage.Platform.Failure,
            isUnlockedInTime ? Is.Null : Is.TypeOf<StartException>().With.Property("Place").EqualTo(machine.PathOf(FirstFile)));

        if (isUnlockedInTime)
        {
            Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(2));
            return;
        }

        machine.Await(() => SaveProvider.SaveNow().IsCompleted);
        fileLock.Dispose();
        Assert.That(GetSaveFiles().ToDictionary(path => path, File.ReadAllBytes), Is.EqualTo(contentsBefore));
    }

    [Test]
    public void NothingIsSavedUntilADamagedFileCanBeRenamed()
    {
        if (OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess)
        {
            Assert.Ignore("This test needs a folder in which files can't be renamed. That isn't possible on Windows or as an administrator.");
            return;
        }

        File.WriteAllText(machine.PathOf(FirstFile), "no profile");
        var originalMode = File.GetUnixFileMode(machine.Folder);
        File.SetUnixFileMode(machine.Folder, UnixFileMode.UserRead | UnixFileMode.UserExecute);

        Start();
        Save(level: 4);
        Assert.That((saveResults[^1], File.ReadAllText(machine.PathOf(FirstFile)), GetSaveFiles().Length), Is.EqualTo((false, "no profile", 1)));

        File.SetUnixFileMode(machine.Folder, originalMode);
        Save(level: 5);
        Assert.That(Directory.GetFiles(machine.Folder, "*.unreadable").Select(File.ReadAllText), Is.EqualTo(new[] { "no profile" }));
    }

    /// <summary>Until the saved profile is loaded, the game uses a new player's profile, which must not be saved.</summary>
    [Test]
    public void NothingIsSavedBeforeTheProfileIsLoaded()
    {
        Start();
        Save(level: 7);
        machine.Start();
        _ = new SaveProvider();
        SaveProvider.Save(withCloud: false);
        machine.Stage.Frames(30);
        machine.Await(() => SaveProvider.SaveNow().IsCompleted);
        Assert.That(GetSaveFiles(), Has.Length.EqualTo(1));
        Start();
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(7));
    }

    [Test, Platform("Linux")]
    public void AFullDiskIsReportedOccasionallyAndDamagesNoSave()
    {
        StartGame();
        Save(level: 1);
        string[] temporaryFiles = [machine.PathOf($"{FirstFile}.new"), machine.PathOf($"{SecondFile}.new")];
        foreach (string path in temporaryFiles) File.CreateSymbolicLink(path, "/dev/full");
        for (int i = 0; i < 2; i++) Save(level: 2);
        Assert.That((saveResults[^1], errorPopupCount), Is.EqualTo((false, 1)));
        Assert.That(async () => await SaveProvider.SaveNow(), Throws.TypeOf<IOException>().With.Message.Contains(SaveTrouble.DiskFull));

        OverlayPopupController.I.HideCurrentPopup();
        machine.Stage.Stage.NotifyInterruption(seconds: 200);
        Save(level: 2);
        machine.Await(() => errorPopupCount == 2);

        foreach (string path in temporaryFiles) File.Delete(path);
        Save(level: 3);
        Assert.That(saveResults[^1]);
        Start();
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(3));
    }

    [Test]
    public void PreferencesHaveDefaultsAndSurviveDamage()
    {
        machine.Start();
        Assert.That((SaveProvider.IsSoundOn(), SaveProvider.IsMusicOn(), SaveProvider.IsBpInfoPopupShown()), Is.EqualTo((true, true, false)));
        Assert.That(SaveProvider.LoadBlockedNotifications(), Is.Empty);
        SaveProvider.SaveBlockedNotifications([NotificationType.Retention]);
        SaveProvider.SetSoundOn(false);
        SaveProvider.FlushPrefs();
        machine.Start();
        Assert.That(SaveProvider.IsSoundOn(), Is.False);
        Assert.That(SaveProvider.LoadBlockedNotifications(), Is.EqualTo(new[] { NotificationType.Retention }));
        machine.Stage.Stage.Platform.Preferences.SetString("BlockedNotificationsListKey", "damaged");
        Assert.That(SaveProvider.LoadBlockedNotifications(), Is.Empty);
    }

    [Test]
    public void PreferencesInALockedFileAreAddedLater()
    {
        File.WriteAllText(machine.PathOf("preferences.json"), """{ "PlaySound": 0, "PlayMusic": 0 }""");
        using (new FileStream(machine.PathOf("preferences.json"), FileMode.Open, FileAccess.Read, FileShare.None))
        {
            machine.Start();
            SaveProvider.SetMusicOn(true);
            SaveProvider.FlushPrefs();
        }
        SaveProvider.FlushPrefs();
        machine.Start();
        Assert.That((SaveProvider.IsSoundOn(), SaveProvider.IsMusicOn()), Is.EqualTo((false, true)));
    }

    private void Start()
    {
        machine.Start();
        var provider = new SaveProvider();
        provider.Initialize();
        machine.Await(() => provider.IsInitialized);
    }

    private void StartGame()
    {
        machine.Start();
        var game = StartedGame.CreateWithCompletedTutorial();
        game.Start();
        machine.Await(() => game.IsFirstPageShown);
    }

    private void Save(int level)
    {
        ProfileManager.Profile.PlayerLevel = level;
        var saving = SaveProvider.Save(withCloud: false);
        machine.Await(() => saving.IsCompleted);
    }

    private string[] GetSaveFiles() => Directory.GetFiles(machine.Folder, "data*.dat");

    private void CountErrorPopup(OverlayPopupType type) => errorPopupCount += type == OverlayPopupType.Error ? 1 : 0;
}
