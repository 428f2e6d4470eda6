using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Profile;

/// <summary>Tests choosing a folder for cloud saves in the settings, first on one machine and then on another.</summary>
public sealed class CloudFolderSettingTest
{
    private readonly List<string> folders = [];
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    [TearDown]
    public void End()
    {
        game.Dispose();
        foreach (string folder in folders) SafeFile.DeleteFolder(folder);
        folders.Clear();
    }

    [Test]
    public void TheSameFolderRestoresTheProfileOnAnotherMachine()
    {
        string desktopFolder = MakeFolder(), cloudFolder = MakeFolder();
        File.WriteAllText(Path.Combine(desktopFolder, "client.json"), """{ "Store": "Sandbox" }""");
        game = new(dataFolder: desktopFolder);
        (Profile.PlayerName, Profile.PlayerLevel, Profile.Lang) = ("Marrow", 5, LangType.De);
        ChooseInSettings(cloudFolder);
        Await(() => File.Exists(Path.Combine(cloudFolder, SaveDataTransfer.CloudFileName)), "the copy is written immediately");
        Assert.That(ClientSettings.Current, Has.Property("CloudFolder").EqualTo(cloudFolder).And.Property("Store").EqualTo("Sandbox"));

        var saving = game.Application.Save();
        Await(() => saving.IsCompleted, "the profile is saved before the game closes");
        game.Dispose();

        game = new(dataFolder: desktopFolder);
        Assert.That(SaveDataTransfer.I.IsAuthenticated, "the chosen folder is remembered after a restart");
        game.Dispose();

        var shownPopups = new List<OverlayPopupType>();
        OverlayPopupController.PopupShown += shownPopups.Add;
        game = new(dataFolder: MakeFolder());
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Error, "");
        game.Stage.Run(0.5);
        OverlayPopupController.I.HideCurrentPopup();
        (Profile.PlayerName, Profile.PlayerLevel) = ("Nobody", 2);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput);
        ChooseInSettings(cloudFolder);
        Await(() => SaveDataTransfer.I.IsChoosing, "the copy has been compared with the profile");
        game.Stage.Click(OverlayPopupController.I.GetPopup(OverlayPopupType.NameInput)!.Object.Get<PopupFrame>()!.CloseButton!.Rect);
        Assert.That(shownPopups, Has.Member(OverlayPopupType.ResolveConflictSaves), "the player is asked to choose between the profiles");
        shownPopups.Clear();
        SceneLoader.ReloadStart();
        Await(() => shownPopups.Contains(OverlayPopupType.ResolveConflictSaves), "the player is asked again after a scene change");
        OverlayPopupController.PopupShown -= shownPopups.Add;

        game.Stage.Run(0.5);
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.ResolveConflictSaves)!.Object;
        popup.GetAllInChildren<Toggle>().ElementAt(1).OnSubmit();
        game.Stage.Frames(1);
        popup.GetInChildren<Button>()!.OnSubmit();

        Await(() => game.Application.IsFirstPageShown && TopMainUI.Exists, "the menus are shown again");
        Assert.That((Profile.PlayerName, Profile.PlayerLevel), Is.EqualTo(("Marrow", 5)));
        var errorTitle = OverlayPopupController.I.GetPopup(OverlayPopupType.Error)!.Object.GetInChildren<Label>(includeInactive: true)!;
        Assert.That(errorTitle.Text, Is.EqualTo("Da ist etwas gerissen"), "popups that were shown before change their language, too");

        BackupFolder.Use("/no/such/folder");
        Await(() => UiController.IsPageShown(CloudInfoPopup.PageName), "a missing folder is reported even after the profile has been replaced");
    }

    /// <summary>
    /// A missing folder may be on a drive that isn't connected, so the game keeps the setting until the player removes it.
    /// </summary>
    [Test]
    public void AMissingFolderIsReportedAndCanBeRemoved()
    {
        game = new(dataFolder: MakeFolder());
        ChooseInSettings("/no/such/folder");
        Await(() => UiController.IsPageShown(CloudInfoPopup.PageName), "the player is told that the folder is missing");
        game.Stage.Run(0.5);
        Assert.That(game.Stage.Stage.FindAll<Label>().Any(static label => label.Object.IsActive && label.Text.StartsWith("That folder can’t be used")));
        game.Stage.Stage.FindAll<Button>().Last(static button => button.Object.IsActive && button.Object.GetInChildren<Label>()?.Text == "Stop").OnSubmit();
        Assert.That(ClientSettings.Current.CloudFolder, Is.Empty);
    }

    [Test]
    public void AFolderChosenDuringADuelIsUsedAfterwards()
    {
        string cloudFolder = MakeFolder(), dataFolder = MakeFolder();
        game = new(dataFolder: dataFolder);
        SceneLoader.LoadScene(SceneId.Round);
        game.Stage.Run(2);
        BackupFolder.Use(cloudFolder);
        string settings = File.ReadAllText(Path.Combine(dataFolder, "client.json"));
        Assert.That(settings, Does.Contain(Path.GetFileName(cloudFolder)), "the folder is remembered even if the game is closed now");
        game.Stage.Run(1);
        Assert.That(SaveDataTransfer.I.IsAuthenticated, Is.False);

        SceneLoader.LoadScene(SceneId.Start);
        Await(static () => SaveDataTransfer.I.IsAuthenticated, "the folder is used");
        Assert.That(UITransitionEffect.I.IsPlaying, Is.False, "the menus are visible");
        Await(() => File.Exists(Path.Combine(cloudFolder, SaveDataTransfer.CloudFileName)), "the copy is written");
    }

    /// <summary>The player chooses another folder and then turns backups off, while the game is still reading the old copy.</summary>
    [Test]
    public void OnlyTheLatestChoiceCounts()
    {
        game = new(dataFolder: MakeFolder());
        BackupFolder.Use(MakeFolder());
        Await(() => SaveDataTransfer.I is { IsAuthenticated: true, CanChangeFolder: true }, "the folder is in use");
        SaveDataTransfer.I.LoadFromCloud();
        BackupFolder.Use(MakeFolder());
        BackupFolder.Use("");
        Await(static () => !SaveDataTransfer.I.IsAuthenticated, "backups are turned off");

        game.Stage.Click(game.Stage.Stage.FindAll<Button>().Single(static button => button.Name == "Shop").Rect);
        game.Stage.Run(2);
        Assert.That(UiController.IsPageShown(ShopScreen.PageName), "the menus still react to the mouse");
    }

    [Test]
    public void WithoutAFolderDialogThePlayerCanTypeThePath()
    {
        string cloudFolder = MakeFolder();
        game = new(dataFolder: MakeFolder());
        ChooseInSettings(null);
        Await(() => UiController.IsPageShown(CloudInfoPopup.PageName), "the player can type the path");
        game.Stage.Run(0.5);

        var field = game.Stage.Stage.FindAll<TextField>().Single(static field => field.Object.IsActive);
        field.Text = cloudFolder;
        PressChooseButton();
        Await(() => File.Exists(Path.Combine(cloudFolder, SaveDataTransfer.CloudFileName)), "the copy is written");
        game.Stage.Run(0.5);

        EventSystem.Current.Select(null);
        PressChooseButton();
        Assert.That(field.IsSelected, "the player has to type a different folder first");

        static void PressChooseButton() => Stage.Current.Find<CloudInfoPopup>()!.Object.GetAllInChildren<Button>().Single(IsChooseButton).OnSubmit();

        static bool IsChooseButton(Button button) => button.Object.GetInChildren<LocalizationItem>()?.Key is "lbl_cloud_choose" or "lbl_cloud_other";
    }

    /// <summary>Opens the settings and presses the button that chooses a folder for the cloud copy.</summary>
    /// <param name="folder">The folder that the player selects in the system's dialog, or null if the system has no such dialog.</param>
    private void ChooseInSettings(string? folder)
    {
        game.Stage.Stage.Platform.ChosenFolder = folder;
        UiController.Open(SettingsPopup.PageName);
        game.Stage.Run(0.5);
        game.Stage.Stage.FindAll<Button>().Single(static button => button.Transform.Parent?.Object.Name == "lbl_cloud").OnSubmit();
    }

    private string MakeFolder()
    {
        folders.Add(Directory.CreateTempSubdirectory("kelthorn-second-").FullName);
        return folders[^1];
    }

    private void Await(Func<bool> condition, string expectation) => game.Stage.Await(condition, expectation);
}
