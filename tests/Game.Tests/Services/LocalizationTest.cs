using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Tests;

public class LocalizationTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        stage.Add<Localization>();
        ProfileManager.Profile.Lang = LangType.En;
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    [TestCase("key,plain text", "plain text")]
    [TestCase("KEY,text\r", "text")]
    [TestCase("key,first\nKey,second", "first")]
    [TestCase("key,\"one, two\"\r\nother,x", "one, two")]
    [TestCase("key,\"he said \"\"go\"\"\"", "he said \"go\"")]
    [TestCase("key,two<br>lines", "two\nlines")]
    [TestCase("key,", "")]
    [TestCase("# heading\n,no key\nkey,text", "text")]
    public void TextTablesAreParsed(string table, string expected) => Assert.That(LocalizationTable.Read(table)["key"], Is.EqualTo(expected));

    [Test]
    public void UnknownKeysAreShownAsTheyAre()
    {
        var warnings = new List<string>();
        void RecordWarning(string _, string line, LogLevel level) { if (level == LogLevel.Warning) warnings.Add(line); }
        GameLogger.LogMessageReceived += RecordWarning;
        var texts = new[] { null, "LBL_MUSIC", "[lbl_music]/[lbl_None]", "lbl_Nothing" }.Select(Localization.Get).ToArray();
        GameLogger.LogMessageReceived -= RecordWarning;

        Assert.That(texts, Is.EqualTo(["", "Music", "Music/lbl_none", "lbl_nothing"]));
        Assert.That(warnings, Has.Count.EqualTo(2));
    }

    /// <summary>Startup errors can occur before the profile has been loaded, when the player's chosen language isn't known yet.</summary>
    [Test]
    public void StartupErrorsUseTheSystemLanguage() =>
        Assert.That(
            StartTexts.GetMessage(new StartException("lbl_start_folder", "here"), new GermanPlatform { DataFolder = stage.Stage.Platform.DataFolder }),
            Does.StartWith("In diesem Ordner").And.Contain("here"));

    [TestCase("Unable to load DLL 'SDL3' or one of its dependencies: The specified module could not be found. (0x8007007E)", "Installiere", "SDL3")]
    [TestCase(
        "Unable to load shared library 'libSkiaSharp' or one of its dependencies. Look:\n"
            + "libfontconfig.so.1: cannot open shared object file\n/game/libSkiaSharp: cannot open",
        "", "libfontconfig.so.1: cannot open shared object file")]
    public void AMissingLibraryIsReportedByName(string exceptionMessage, string expectedText, string libraryName)
    {
        var error = new TypeInitializationException("any", new DllNotFoundException(exceptionMessage));
        Assert.That(
            StartTexts.GetMessage(error, new GermanPlatform { DataFolder = stage.Stage.Platform.DataFolder }),
            Does.Contain(expectedText).And.Contain(libraryName).And.Not.Contain("dependencies"));
    }

    [Test]
    public void AnUnknownLanguageFallsBackToEnglish()
    {
        Localization.I.SetLanguage((LangType)77);
        Assert.That(Localization.Get("lbl_music"), Is.EqualTo("Music"));
    }

    [Test]
    public void LabelsFollowTheLanguageUntilTheyAreDestroyed()
    {
        var label = new SceneObject("Label", Canvas.Create().Rect).Add<Label>();
        label.Object.Add(new LocalizationItem { Key = "lbl_music" });
        stage.Frames(1);
        Assert.That(label.Text, Is.EqualTo("Music"));
        Localization.I.SetLanguage(LangType.Ru);
        Localization.I.RefreshItems();
        Assert.That(label.Text, Is.EqualTo("Музыка"));

        label.Object.DestroyNow();
        Assert.DoesNotThrow(Localization.I.RefreshItems);
    }

    private sealed class GermanPlatform : Platform
    {
        public override string Region => "DE";
    }
}
