using System.Text.Json;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Tests.Profile;

/// <summary>Tests the cloud copy of the profile with two machines that share a cloud folder.</summary>
public sealed class CloudTest
{
    /// <summary>Final tutorial step, which is optional. Players who never put a sticker on their flag stay at this step.</summary>
    private const int StickerTutorialStep = 10;

    private readonly List<(bool IsLoaded, bool IsApplied)> syncResults = [];
    private readonly List<OverlayPopupType> shownPopups = [];
    private string cloudFolder = "";
    private Machine desktop = null!, laptop = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private string CopyPath => Path.Combine(cloudFolder, SaveDataTransfer.CloudFileName);

    [SetUp]
    public void Begin()
    {
        cloudFolder = Directory.CreateTempSubdirectory("kelthorn-cloud-").FullName;
        (desktop, laptop) = (new(), new());
        foreach (var machine in (Machine[])[desktop, laptop])
        {
            File.WriteAllText(machine.PathOf("client.json"), JsonSerializer.Serialize(new { CloudFolder = cloudFolder }));
        }

        syncResults.Clear();
        shownPopups.Clear();
        SaveDataTransfer.CloudSyncCompleted += OnCloudSyncCompleted;
        OverlayPopupController.PopupShown += shownPopups.Add;
    }

    [TearDown]
    public void End()
    {
        SaveDataTransfer.CloudSyncCompleted -= OnCloudSyncCompleted;
        OverlayPopupController.PopupShown -= shownPopups.Add;
        desktop.Dispose();
        laptop.Dispose();
        SafeFile.DeleteFolder(cloudFolder);
    }

    [Test]
    public void EachMachineContinuesWithTheNewerProfile()
    {
        Start(desktop);
        Profile.TargetFPS = 30;
        Save(desktop, level: 5);
        string id = Profile.PlayerId!;

        Start(laptop);
        Assert.That(laptop.Stage.Stage.Platform.FrameRate, Is.EqualTo(30));
        Assert.That(
            (Profile.PlayerLevel, Profile.PlayerId, syncResults[^1]), Is.EqualTo((5, id, (true, true))), "a new machine uses the cloud copy without asking");
        Save(laptop, level: 6);

        Start(desktop);
        Assert.That((Profile.PlayerLevel, syncResults[^1]), Is.EqualTo((6, (true, true))));
        Save(desktop, level: 7, withCloud: false);
        Start(desktop);
        Assert.That((Profile.PlayerLevel, syncResults[^1]), Is.EqualTo((7, (true, false))), "the profile on the machine is newer than the cloud copy");
    }

    /// <summary>
    /// The player has left the game open on the desktop and made progress on the laptop. Neither machine's progress may be lost, whatever
    /// happens on the desktop next.
    /// </summary>
    [TestCase("looks around", false)]
    [TestCase("closes it", false)]
    [TestCase("plays on", true)]
    [TestCase("loses the cloud, plays on", true)]
    [TestCase("waits too long for the copy, plays on", true)]
    public void AGameThatWasLeftOpenDoesNotReplaceANewerCopy(string nextAction, bool isPlayerAsked)
    {
        Start(laptop);
        Save(laptop, level: 2);
        Start(desktop);
        Save(desktop, level: 3);
        byte[] olderCopy = File.ReadAllBytes(CopyPath);
        Start(laptop);
        Save(laptop, level: 9);
        byte[] newerCopy = File.ReadAllBytes(CopyPath);

        // Continue on the desktop, where the game was left open. The laptop's copy only arrives now.
        File.WriteAllBytes(CopyPath, olderCopy);
        Start(desktop);
        File.WriteAllBytes(CopyPath, newerCopy);

        switch (nextAction)
        {
            case "looks around":
                SaveProvider.SaveToCloud();
                desktop.Await(() => Profile.PlayerLevel == 9);
                break;
            case "closes it":
                CloseDesktop();
                Start(desktop);
                break;
            case "plays on":
                SaveProvider.Save(withCloud: true);
                desktop.Await(() => SaveDataTransfer.I.IsChoosing);
                break;
            case "waits too long for the copy, plays on":
                using (new FileStream(CopyPath, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
                {
                    SaveDataTransfer.I.LoadFromCloud();
                    desktop.Stage.Frame(10);
                }
                Assert.That(() => File.ReadAllBytes(CopyPath), Is.EqualTo(newerCopy).After(200), "the copy arrives after all");
                goto case "plays on";
            default:
                string disconnectedFolder = $"{cloudFolder}-away";
                Directory.Move(cloudFolder, disconnectedFolder);
                Save(desktop, level: 4, expectedResult: false);
                CloseDesktop();
                Directory.Move(disconnectedFolder, cloudFolder);
                Start(desktop, until: () => SaveDataTransfer.I.IsChoosing || SaveDataTransfer.I.IsInitialized);
                break;
        }

        Assert.That((SaveDataTransfer.I.IsChoosing, File.ReadAllBytes(CopyPath)), Is.EqualTo((isPlayerAsked, newerCopy)));
        if (isPlayerAsked) return;
        Save(desktop, level: 10);
        Assert.That(Directory.GetFiles(desktop.Folder, "*.replaced"), Is.Not.Empty, "the replaced profile of the desktop is kept");

        void CloseDesktop()
        {
            var saving = UIManager.SaveProfile();
            desktop.Await(() => saving.IsCompletedSuccessfully);
        }
    }

    /// <summary>Both machines make progress before the cloud drive has synchronised their copies.</summary>
    [TestCase(true)]
    [TestCase(false)]
    public void ThePlayerChoosesBetweenConflictingCopies(bool takesCloud)
    {
        Start(desktop);
        Save(desktop, level: 5);
        byte[] sharedCopy = File.ReadAllBytes(CopyPath);
        Start(laptop);
        Save(laptop, level: 9);
        byte[] laptopCopy = File.ReadAllBytes(CopyPath);

        File.WriteAllBytes(CopyPath, sharedCopy);
        Start(desktop);
        Save(desktop, level: 7);

        File.WriteAllBytes(CopyPath, laptopCopy);
        Start(desktop, until: () => SaveDataTransfer.I.IsChoosing || SaveDataTransfer.I.IsInitialized);
        Assert.That((Profile.PlayerLevel, SaveDataTransfer.I.IsChoosing), Is.EqualTo((7, true)));
        Choose(desktop, takesCloud);
        int chosenLevel = takesCloud ? 9 : 7, rejectedLevel = takesCloud ? 7 : 9;
        Save(desktop, chosenLevel);

        Start(laptop);
        Assert.That((Profile.PlayerLevel, shownPopups.Count), Is.EqualTo((chosenLevel, 1)), "the choice applies to both machines");

        string rejectedFile = Directory.GetFiles(desktop.Folder, "*.unchosen").Single();
        foreach (string name in (string[])["data.dat", "data2.dat"]) File.Copy(rejectedFile, desktop.PathOf(name), overwrite: true);
        File.Delete(CopyPath);
        Start(desktop);
        Assert.That(Profile.PlayerLevel, Is.EqualTo(rejectedLevel), "the rejected profile can be restored");
    }

    /// <summary>The menus reload while the player is choosing, and the cloud drive doesn't answer when the game asks again.</summary>
    [Test]
    public void ACopyIsKeptIfTheChoiceIsPostponedAndTheDriveFails()
    {
        Start(laptop);
        Save(laptop, level: 9);
        byte[] laptopCopy = File.ReadAllBytes(CopyPath);
        File.Delete(CopyPath);
        Start(desktop);
        Save(desktop, level: 5);

        File.WriteAllBytes(CopyPath, laptopCopy);
        SaveProvider.Save(withCloud: true);
        desktop.Await(() => SaveDataTransfer.I.IsChoosing);
        using (new FileStream(CopyPath, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            desktop.Stage.Add<SceneLoader>();
            desktop.Stage.Frames(2);
            desktop.Stage.Frame(10);
        }

        Save(desktop, level: 5);
        Assert.That(File.ReadAllBytes(CopyPath), Is.EqualTo(laptopCopy));
        desktop.Await(() => SaveDataTransfer.I.IsChoosing);
    }

    /// <summary>Several writes are waiting for a slow drive when the game reads a newer copy.</summary>
    [Test]
    public void ADelayedWriteDoesNotReplaceACopyThatHasJustBeenRead()
    {
        desktop.Start();
        byte[] newerCopy = [1, 2, 3], content = [4];
        File.WriteAllBytes(CopyPath, newerCopy);
        var saves = new FolderCloudSaves(desktop.Stage.Add<PlayerDataSaver>(), cloudFolder);

        var lastWrite = Task.CompletedTask;
        for (int i = 0; i < 1000; i++) lastWrite = saves.SaveToCloud(content, static _ => { });
        saves.LoadFromCloud(static _ => { });
        desktop.Await(() => lastWrite.IsCompleted);
        Assert.That(File.ReadAllBytes(CopyPath), Is.EqualTo(newerCopy));
    }

    /// <summary>The player rejects the laptop's profile, but then plays on there, while the game is still open on the desktop.</summary>
    [Test]
    public void ThePlayerChoosesAnewInEveryConflict()
    {
        Start(laptop);
        Save(laptop, level: 8);
        byte[] earlierCopy = File.ReadAllBytes(CopyPath);
        Save(laptop, level: 9);
        byte[] laterCopy = File.ReadAllBytes(CopyPath);
        File.Delete(CopyPath);

        Start(desktop);
        foreach (byte[] copy in (byte[][])[earlierCopy, laterCopy])
        {
            Save(desktop, level: 5);
            File.WriteAllBytes(CopyPath, copy);
            SaveProvider.Save(withCloud: true);
            desktop.Await(() => SaveDataTransfer.I.IsChoosing);
            Choose(desktop, takesCloud: false);
        }
        Assert.That(Profile.PlayerLevel, Is.EqualTo(5));
    }

    [Test]
    public void ProgressContinuesOnTheOtherMachineAfterClosing()
    {
        Start(desktop);
        Save(desktop, level: 5);
        Profile.PlayerLevel = 6;
        var saving = UIManager.SaveProfile();
        Assert.That(() => saving.IsCompletedSuccessfully, Is.True.After(5000, 10));
        Start(laptop);
        Assert.That(Profile.PlayerLevel, Is.EqualTo(6));
    }

    /// <summary>The cloud copy is written, but the game closes before it receives the confirmation.</summary>
    [Test]
    public void ProgressIsKeptIfTheGameIsClosedDuringACloudSave()
    {
        Start(desktop);
        Save(desktop, level: 5);
        byte[] previousCopy = File.ReadAllBytes(CopyPath);
        SaveDataTransfer.I.SaveToCloud();
        Assert.That(() => File.ReadAllBytes(CopyPath), Is.Not.EqualTo(previousCopy).After(5000, 10));
        Profile.PlayerLevel = 6;
        var saving = SaveProvider.SaveNow();
        Assert.That(() => saving.IsCompletedSuccessfully, Is.True.After(5000, 10));
        Start(desktop);
        Assert.That((Profile.PlayerLevel, syncResults[^1]), Is.EqualTo((6, (true, false))));
    }

    /// <summary>The laptop's profile is the newest, but contains no progress.</summary>
    [Test]
    public void AnEmptyProfileNeverReplacesTheCloudCopy()
    {
        Start(desktop);
        Save(desktop, level: 5);
        byte[] savedCopy = File.ReadAllBytes(CopyPath);
        File.Delete(CopyPath);
        Start(laptop);
        Save(laptop, level: 1, step: 0);
        Assert.That(File.Exists(CopyPath), Is.False);
        File.WriteAllBytes(CopyPath, savedCopy);
        Start(laptop);
        Assert.That(Profile.PlayerLevel, Is.EqualTo(5));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void ThePlayerChoosesBetweenTwoUnrelatedProfiles(bool takesCloud)
    {
        Start(desktop);
        Save(desktop, level: 5);
        byte[] copy = File.ReadAllBytes(CopyPath);
        laptop.Start();
        PlayOffline(laptop, level: 9);

        Start(laptop, until: () => shownPopups.Count > 0);
        Assert.That(
            (SaveDataTransfer.I.IsChoosing, SaveDataTransfer.I.IsInitialized, SaveDataTransfer.I.CloudProfile!.PlayerLevel), Is.EqualTo((true, false, 5)));
        Assert.That(new GameApplication().Save().IsCompletedSuccessfully);
        Save(laptop, level: 9);
        Assert.That(File.ReadAllBytes(CopyPath), Is.EqualTo(copy));

        Choose(laptop, takesCloud);
        Assert.That(
            (Profile.PlayerLevel, Profile.PlayerId, SaveDataTransfer.I.IsInitialized),
            Is.EqualTo((takesCloud ? 5 : 9, SaveDataTransfer.I.CloudPlayerId, true)));
        Save(laptop, Profile.PlayerLevel);
        Assert.That(File.ReadAllBytes(CopyPath), Is.Not.EqualTo(copy));

        Start(laptop);
        Assert.That((Profile.PlayerLevel, shownPopups.Count), Is.EqualTo((takesCloud ? 5 : 9, 1)), "the player is only asked once");
    }

    [TestCase(false)]
    [TestCase(true)]
    public void AnUnreadableCopyIsNotChanged(bool isFromLaterVersion)
    {
        Start(desktop);
        if (isFromLaterVersion) Profile.ProfileVersion = ProfileMigrator.CurrentVersion + 1;
        Save(desktop, level: 5);
        if (!isFromLaterVersion) File.WriteAllText(CopyPath, "damaged");
        byte[] copy = File.ReadAllBytes(CopyPath);
        Start(laptop);
        Assert.That(syncResults[^1], Is.EqualTo((false, false)));
        Save(laptop, level: 3);
        Assert.That(File.ReadAllBytes(CopyPath), Is.EqualTo(copy));
    }

    /// <summary>The copy may come from a later version of the game. This machine can read it once the game has been updated.</summary>
    [Test]
    public void ThePlayerIsAskedWhenAnUnreadableCopyBecomesReadable()
    {
        Start(desktop);
        Save(desktop, level: 5);
        Start(laptop);
        Save(laptop, level: 9);
        byte[] copy = File.ReadAllBytes(CopyPath);
        File.WriteAllText(CopyPath, "of a later version");
        Start(desktop);
        Save(desktop, level: 7);
        File.WriteAllBytes(CopyPath, copy);
        Start(desktop, until: () => SaveDataTransfer.I.IsChoosing || SaveDataTransfer.I.IsInitialized);
        Assert.That((Profile.PlayerLevel, SaveDataTransfer.I.IsChoosing), Is.EqualTo((7, true)));
    }

    /// <summary>When the game starts, the cloud drive is either busy or not connected.</summary>
    [Test]
    public void ADriveThatFailsAtStartUpReceivesItsCopyLater([Values] bool isConnected)
    {
        Start(desktop);
        Save(desktop, level: 5);
        string path = isConnected ? CopyPath : cloudFolder, hiddenPath = $"{path}-away";
        Directory.Move(path, hiddenPath);
        if (isConnected) Directory.CreateDirectory(path);

        Start(desktop);
        if (isConnected) Directory.Delete(path);
        Directory.Move(hiddenPath, path);

        byte[] previousCopy = File.ReadAllBytes(CopyPath);
        Profile.PlayerLevel = 6;
        desktop.Await(() =>
        {
            SaveProvider.Save(withCloud: true);
            // Windows can't open a file while it is being written, so try for a few seconds.
            return !SafeFile.Read(CopyPath, TimeSpan.FromSeconds(5))!.SequenceEqual(previousCopy);
        });
        Assert.That(Profile.PlayerLevel, Is.EqualTo(6));
    }

    [TestCase("")]
    [TestCase("/no/such/folder")]
    public void ThePlayerIsSignedOutWithoutACloudFolder(string folder)
    {
        File.WriteAllText(desktop.PathOf("client.json"), $$"""{ "CloudFolder": "{{folder}}" }""");
        Start(desktop);
        Assert.That((SaveDataTransfer.I.IsAuthenticated, syncResults.Count), Is.EqualTo((false, 1)));
        bool? answer = null;
        SaveDataTransfer.I.SaveToCloud(done => answer = done);
        Assert.That(answer, Is.True);
    }

    private static void PlayOffline(Machine machine, int level)
    {
        var provider = new SaveProvider();
        provider.Initialize();
        machine.Await(() => provider.IsInitialized);
        (Profile.PlayerLevel, Profile.CurrentTutorStep) = (level, StickerTutorialStep);
        var saving = SaveProvider.Save(withCloud: false);
        machine.Await(() => saving.IsCompletedSuccessfully);
    }

    private static void Save(Machine machine, int level, int step = 3, bool withCloud = true, bool expectedResult = true)
    {
        (Profile.PlayerLevel, Profile.CurrentTutorStep) = (level, step);
        var saving = SaveProvider.Save(withCloud);
        machine.Await(() => saving.IsCompleted);
        Assert.That(saving.Result, Is.EqualTo(expectedResult));
    }

    private static void Choose(Machine machine, bool takesCloud)
    {
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.ResolveConflictSaves)!.Object;
        var submit = popup.GetInChildren<Button>()!;
        machine.Stage.Run(0.5);
        submit.OnSubmit();
        Assert.That(SaveDataTransfer.I.IsChoosing, "the player must select a profile first");
        popup.GetAllInChildren<Toggle>().ElementAt(takesCloud ? 1 : 0).OnSubmit();
        machine.Stage.Frames(1);
        submit.OnSubmit();
    }

    /// <summary>
    /// Starts the game on a machine. As in the real game, the machine's own profile is loaded first, then the cloud copy.
    /// </summary>
    /// <param name="machine">The machine on which to start the game.</param>
    /// <param name="until">Condition to wait for, or null to wait until the cloud copy has been compared with the profile.</param>
    private static void Start(Machine machine, Func<bool>? until = null)
    {
        machine.Start();
        machine.Stage.Add<Localization>();
        GameScenes.Register();
        UIManager.Create();
        var provider = new SaveProvider();
        provider.Initialize();
        machine.Await(() => provider.IsInitialized);
        var transfer = machine.Stage.Add<SaveDataTransfer>();
        transfer.Initialize();
        machine.Await(until ?? (() => transfer.IsInitialized));
    }

    private void OnCloudSyncCompleted(bool isLoaded, bool isApplied) => syncResults.Add((isLoaded, isApplied));
}
