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
    /// <summary>The optional last tutorial step. Players who never put a sticker on their flag stay there.</summary>
    private const int StepOfThoseWhoNeverPaint = 10;

    private readonly List<(bool IsLoaded, bool IsApplied)> syncs = [];
    private readonly List<OverlayPopupType> popups = [];
    private string cloud = "";
    private Machine desk = null!, laptop = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private string Copy => Path.Combine(cloud, SaveDataTransfer.CloudFileName);

    [SetUp]
    public void Begin()
    {
        cloud = Directory.CreateTempSubdirectory("kelthorn-cloud-").FullName;
        (desk, laptop) = (new(), new());
        foreach (var machine in (Machine[])[desk, laptop])
        {
            File.WriteAllText(machine.PathOf("client.json"), JsonSerializer.Serialize(new { CloudFolder = cloud }));
        }

        syncs.Clear();
        popups.Clear();
        SaveDataTransfer.CloudSyncCompleted += NoteSync;
        OverlayPopupController.PopupShown += popups.Add;
    }

    [TearDown]
    public void End()
    {
        SaveDataTransfer.CloudSyncCompleted -= NoteSync;
        OverlayPopupController.PopupShown -= popups.Add;
        desk.Dispose();
        laptop.Dispose();
        SafeFile.RemoveFolder(cloud);
    }

    [Test]
    public void TheNewerProfileIsPlayedOnEitherMachine()
    {
        Start(desk);
        Save(desk, level: 5);
        string id = Profile.PlayerId!;

        Start(laptop);
        Assert.That(
            (Profile.PlayerLevel, Profile.PlayerId, syncs[^1]), Is.EqualTo((5, id, (true, true))), "a new machine uses the cloud copy without asking");
        Save(laptop, level: 6);

        Start(desk);
        Assert.That((Profile.PlayerLevel, syncs[^1]), Is.EqualTo((6, (true, true))));
        Save(desk, level: 7, withCloud: false);
        Start(desk);
        Assert.That((Profile.PlayerLevel, syncs[^1]), Is.EqualTo((7, (true, false))), "the profile on the machine is newer than the cloud copy");
    }

    /// <summary>
    /// The player has left the game open on the desktop and made progress on the laptop. Neither machine's progress may be lost, whatever
    /// happens on the desktop next.
    /// </summary>
    [TestCase("looks around", false)]
    [TestCase("closes it", false)]
    [TestCase("plays on", true)]
    [TestCase("loses the cloud, plays on", true)]
    public void MachineThatWasLeftOpenReplacesNoNewerCopy(string whatHappens, bool isAsked)
    {
        Start(laptop);
        Save(laptop, level: 2);
        Start(desk);
        Save(desk, level: 3);
        byte[] left = File.ReadAllBytes(Copy);
        Start(laptop);
        Save(laptop, level: 9);
        byte[] newer = File.ReadAllBytes(Copy);

        // Continue on the desktop, where the game was left open. The laptop's copy only arrives now.
        File.WriteAllBytes(Copy, left);
        Start(desk);
        File.WriteAllBytes(Copy, newer);

        switch (whatHappens)
        {
            case "looks around":
                SaveProvider.SaveToCloud();
                desk.Await(() => Profile.PlayerLevel == 9);
                break;
            case "closes it":
                CloseDesk();
                Start(desk);
                break;
            case "plays on":
                SaveProvider.Save(withCloud: true);
                desk.Await(() => SaveDataTransfer.I.IsChoosing);
                break;
            default:
                string away = $"{cloud}-away";
                Directory.Move(cloud, away);
                Save(desk, level: 4, isSafe: false);
                CloseDesk();
                Directory.Move(away, cloud);
                Start(desk, until: () => SaveDataTransfer.I.IsChoosing || SaveDataTransfer.I.IsInitialized);
                break;
        }

        Assert.That((SaveDataTransfer.I.IsChoosing, File.ReadAllBytes(Copy)), Is.EqualTo((isAsked, newer)));
        if (isAsked) return;
        Save(desk, level: 10);
        Assert.That(Directory.GetFiles(desk.Folder, "*.replaced"), Is.Not.Empty, "the replaced profile of the desktop is kept");

        void CloseDesk()
        {
            var saving = UIManager.SaveProfile();
            desk.Await(() => saving.IsCompletedSuccessfully);
        }
    }

    /// <summary>Both machines make progress before the cloud drive has synchronised their copies.</summary>
    [TestCase(true)]
    [TestCase(false)]
    public void CopiesThatComeLateAndCrosswiseReplaceNothingUnasked(bool takesCloud)
    {
        Start(desk);
        Save(desk, level: 5);
        byte[] common = File.ReadAllBytes(Copy);
        Start(laptop);
        Save(laptop, level: 9);
        byte[] ofLaptop = File.ReadAllBytes(Copy);

        File.WriteAllBytes(Copy, common);
        Start(desk);
        Save(desk, level: 7);

        File.WriteAllBytes(Copy, ofLaptop);
        Start(desk, until: () => SaveDataTransfer.I.IsChoosing || SaveDataTransfer.I.IsInitialized);
        Assert.That((Profile.PlayerLevel, SaveDataTransfer.I.IsChoosing), Is.EqualTo((7, true)));
        Choose(desk, takesCloud);
        int chosen = takesCloud ? 9 : 7, other = takesCloud ? 7 : 9;
        Save(desk, chosen);

        Start(laptop);
        Assert.That((Profile.PlayerLevel, popups.Count), Is.EqualTo((chosen, 1)), "the choice applies to both machines");

        string kept = Directory.GetFiles(desk.Folder, "*.unchosen").Single();
        foreach (string name in (string[])["data.dat", "data2.dat"]) File.Copy(kept, desk.PathOf(name), overwrite: true);
        File.Delete(Copy);
        Start(desk);
        Assert.That(Profile.PlayerLevel, Is.EqualTo(other), "the rejected profile can be restored");
    }

    [Test]
    public void WhoClosesTheGameGoesOnAtTheOtherMachineWhereHeWas()
    {
        Start(desk);
        Save(desk, level: 5);
        Profile.PlayerLevel = 6;
        var saving = UIManager.SaveProfile();
        Assert.That(() => saving.IsCompletedSuccessfully, Is.True.After(5000, 10));
        Start(laptop);
        Assert.That(Profile.PlayerLevel, Is.EqualTo(6));
    }

    /// <summary>The copy is written to the drive, but no more frames run, so the game never receives the confirmation.</summary>
    [Test]
    public void WhoClosesTheGameWhileACopyIsWrittenGoesOnWithWhatHeHasDoneSince()
    {
        Start(desk);
        Save(desk, level: 5);
        byte[] former = File.ReadAllBytes(Copy);
        SaveDataTransfer.I.SaveToCloud();
        Assert.That(() => File.ReadAllBytes(Copy), Is.Not.EqualTo(former).After(5000, 10));
        Profile.PlayerLevel = 6;
        var saving = SaveProvider.SaveNow();
        Assert.That(() => saving.IsCompletedSuccessfully, Is.True.After(5000, 10));
        Start(desk);
        Assert.That((Profile.PlayerLevel, syncs[^1]), Is.EqualTo((6, (true, false))));
    }

    /// <summary>The laptop's profile is the newest, but contains no progress.</summary>
    [Test]
    public void MachineOnWhichNothingWasPlayedReplacesNothing()
    {
        Start(desk);
        Save(desk, level: 5);
        byte[] good = File.ReadAllBytes(Copy);
        File.Delete(Copy);
        Start(laptop);
        Save(laptop, level: 1, step: 0);
        Assert.That(File.Exists(Copy), Is.False);
        File.WriteAllBytes(Copy, good);
        Start(laptop);
        Assert.That(Profile.PlayerLevel, Is.EqualTo(5));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void PlayerChoosesBetweenTwoProfilesThatHaveNothingToDoWithEachOther(bool takesCloud)
    {
        Start(desk);
        Save(desk, level: 5);
        byte[] copy = File.ReadAllBytes(Copy);
        laptop.Start();
        PlayOffline(laptop, level: 9);

        Start(laptop, until: () => popups.Count > 0);
        Assert.That(
            (SaveDataTransfer.I.IsChoosing, SaveDataTransfer.I.IsInitialized, SaveDataTransfer.I.CloudProfile!.PlayerLevel), Is.EqualTo((true, false, 5)));
        Assert.That(new GameApplication().Save().IsCompletedSuccessfully);
        Save(laptop, level: 9);
        Assert.That(File.ReadAllBytes(Copy), Is.EqualTo(copy));

        Choose(laptop, takesCloud);
        Assert.That(
            (Profile.PlayerLevel, Profile.PlayerId, SaveDataTransfer.I.IsInitialized),
            Is.EqualTo((takesCloud ? 5 : 9, SaveDataTransfer.I.CloudPlayerId, true)));
        Save(laptop, Profile.PlayerLevel);
        Assert.That(File.ReadAllBytes(Copy), Is.Not.EqualTo(copy));

        Start(laptop);
        Assert.That((Profile.PlayerLevel, popups.Count), Is.EqualTo((takesCloud ? 5 : 9, 1)), "the player is only asked once");
    }

    [TestCase(false)]
    [TestCase(true)]
    public void CopyThatCantBeReadStaysAsItIs(bool isNewer)
    {
        Start(desk);
        if (isNewer) Profile.ProfileVersion = ProfileMigrator.CurrentVersion + 1;
        Save(desk, level: 5);
        if (!isNewer) File.WriteAllText(Copy, "damaged");
        byte[] copy = File.ReadAllBytes(Copy);
        Start(laptop);
        Assert.That(syncs[^1], Is.EqualTo((false, false)));
        Save(laptop, level: 3);
        Assert.That(File.ReadAllBytes(Copy), Is.EqualTo(copy));
    }

    /// <summary>The copy may come from a later version of the game. This machine can read it once the game has been updated.</summary>
    [Test]
    public void WhatWasPlayedBesideAnUnreadableCopyIsReplacedByNoneUnasked()
    {
        Start(desk);
        Save(desk, level: 5);
        Start(laptop);
        Save(laptop, level: 9);
        byte[] copy = File.ReadAllBytes(Copy);
        File.WriteAllText(Copy, "of a later version");
        Start(desk);
        Save(desk, level: 7);
        File.WriteAllBytes(Copy, copy);
        Start(desk, until: () => SaveDataTransfer.I.IsChoosing || SaveDataTransfer.I.IsInitialized);
        Assert.That((Profile.PlayerLevel, SaveDataTransfer.I.IsChoosing), Is.EqualTo((7, true)));
    }

    /// <summary>When the game starts, the drive is either busy or not connected.</summary>
    [Test]
    public void DriveThatDidntAnswerAtTheStartGetsItsCopyLater([Values] bool isConnected)
    {
        Start(desk);
        Save(desk, level: 5);
        string place = isConnected ? Copy : cloud, away = $"{place}-away";
        Directory.Move(place, away);
        if (isConnected) Directory.CreateDirectory(place);

        Start(desk);
        if (isConnected) Directory.Delete(place);
        Directory.Move(away, place);

        byte[] former = File.ReadAllBytes(Copy);
        Profile.PlayerLevel = 6;
        desk.Await(() =>
        {
            SaveProvider.Save(withCloud: true);
            // Windows can't open a file while it is being written, so try for a few seconds.
            return !SafeFile.Read(Copy, TimeSpan.FromSeconds(5))!.SequenceEqual(former);
        });
        Assert.That(Profile.PlayerLevel, Is.EqualTo(6));
    }

    [TestCase("")]
    [TestCase("/no/such/folder")]
    public void WithoutTheFolderThePlayerIsSignedOut(string folder)
    {
        File.WriteAllText(desk.PathOf("client.json"), $$"""{ "CloudFolder": "{{folder}}" }""");
        Start(desk);
        Assert.That((SaveDataTransfer.I.IsAuthenticated, syncs.Count), Is.EqualTo((false, 1)));
        bool? answer = null;
        SaveDataTransfer.I.SaveToCloud(done => answer = done);
        Assert.That(answer, Is.True);
    }

    private static void PlayOffline(Machine machine, int level)
    {
        var provider = new SaveProvider();
        provider.Initialize();
        machine.Await(() => provider.IsInitialized);
        (Profile.PlayerLevel, Profile.CurrentTutorStep) = (level, StepOfThoseWhoNeverPaint);
        var saving = SaveProvider.Save(withCloud: false);
        machine.Await(() => saving.IsCompletedSuccessfully);
    }

    private static void Save(Machine machine, int level, int step = 3, bool withCloud = true, bool isSafe = true)
    {
        (Profile.PlayerLevel, Profile.CurrentTutorStep) = (level, step);
        var saving = SaveProvider.Save(withCloud);
        machine.Await(() => saving.IsCompleted);
        Assert.That(saving.Result, Is.EqualTo(isSafe));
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

    private void NoteSync(bool isLoaded, bool isApplied) => syncs.Add((isLoaded, isApplied));
}
