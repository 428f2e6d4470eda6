using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Profile;

/// <summary>A player who chooses a folder for his second copy in the settings, first on one machine and then on another.</summary>
public sealed class SecondCopyTest
{
    private readonly List<string> folders = [];
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    [TearDown]
    public void End()
    {
        game.Dispose();
        foreach (string folder in folders) SafeFile.RemoveFolder(folder);
        folders.Clear();
    }

    [Test]
    public void SameFolderLeadsBackToTheFirstGame()
    {
        string desk = MakeFolder(), copy = MakeFolder();
        File.WriteAllText(Path.Combine(desk, "client.json"), """{ "Store": "Sandbox" }""");
        game = new(dataFolder: desk);
        (Profile.PlayerName, Profile.PlayerLevel) = ("Marrow", 5);
        ChooseInSettings(copy);
        Await(() => File.Exists(Path.Combine(copy, SaveDataTransfer.CloudFileName)), "the copy is written at once");
        Assert.That(ClientSettings.Current, Has.Property("CloudFolder").EqualTo(copy).And.Property("Store").EqualTo("Sandbox"));
        var saving = game.Application.Save();
        Await(() => saving.IsCompleted, "the game is closed");
        game.Dispose();

        game = new(dataFolder: desk);
        Assert.That(SaveDataTransfer.I.IsAuthenticated, "the folder is known after a start");
        game.Dispose();

        var shown = new List<OverlayPopupType>();
        OverlayPopupController.PopupShown += shown.Add;
        game = new(dataFolder: MakeFolder());
        (Profile.PlayerName, Profile.PlayerLevel) = ("Nobody", 2);
        ChooseInSettings(copy);
        Await(() => shown.Contains(OverlayPopupType.ResolveConflictSaves), "the player is asked");
        OverlayPopupController.PopupShown -= shown.Add;
        game.Stage.Run(0.5);
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.ResolveConflictSaves)!.Object;
        popup.GetAllInChildren<Toggle>().ElementAt(1).OnSubmit();
        game.Stage.Frames(1);
        popup.GetInChildren<Button>()!.OnSubmit();
        Await(() => game.Application.IsFirstPageShown && TopMainUI.Exists, "the menus come back");
        Assert.That((Profile.PlayerName, Profile.PlayerLevel), Is.EqualTo(("Marrow", 5)));
    }

    /// <summary>A drive that isn't connected is no reason to lose the way back.</summary>
    [Test]
    public void FolderThatIsntThereIsToldAndCanBeGivenUp()
    {
        game = new(dataFolder: MakeFolder());
        ChooseInSettings("/no/such/folder");
        Await(() => UiController.IsPageShown(CloudInfoPopup.PageName), "the player is told");
        game.Stage.Run(0.5);
        Assert.That(game.Stage.Stage.FindAll<Label>().Any(static label => label.Object.IsActive && label.Text.StartsWith("That folder can’t be used")));
        game.Stage.Stage.FindAll<Button>().Last(static button => button.Object.IsActive && button.Object.GetInChildren<Label>()?.Text == "Stop").OnSubmit();
        Assert.That(ClientSettings.Current.CloudFolder, Is.Empty);
    }

    [Test]
    public void WithoutTheSystemsDialogHeWritesThePath()
    {
        string copy = MakeFolder();
        game = new(dataFolder: MakeFolder());
        ChooseInSettings(null);
        Await(() => UiController.IsPageShown(CloudInfoPopup.PageName), "he can write it");
        game.Stage.Run(0.5);
        var field = game.Stage.Stage.FindAll<TextField>().Single(static field => field.Object.IsActive);
        field.Text = copy;
        Choose();
        Await(() => File.Exists(Path.Combine(copy, SaveDataTransfer.CloudFileName)), "the copy is written");
        game.Stage.Run(0.5);
        EventSystem.Current.Select(null);
        Choose();
        Assert.That(field.IsSelected, "another folder has to be written first");

        static void Choose() => Stage.Current.Find<CloudInfoPopup>()!.Object.GetAllInChildren<Button>().Single(IsChoice).OnSubmit();

        static bool IsChoice(Button button) => button.Object.GetInChildren<LocalizationItem>()?.Key is "lbl_cloud_choose" or "lbl_cloud_other";
    }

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

    private void Await(Func<bool> condition, string what) => game.Stage.Await(condition, what);
}
