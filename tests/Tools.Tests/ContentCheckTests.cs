using System.Text.RegularExpressions;
using Kelthorn.Texts;
using Kelthorn.Tools.Content;
using Kelthorn.Tools.Content.Texts;

namespace Kelthorn.Tools.Tests;

/// <summary>Tests the content check by making one mistake at a time in a copy of the content.</summary>
public class ContentCheckTests
{
    private const string German = "Localization/Localization_table - De.csv";

    private string folder = "";

    [OneTimeSetUp]
    public void CopyContent()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-content-").FullName;
        foreach (string part in new[] { "Config", "Fonts", "Localization", "Settings", "Sounds" })
        {
            foreach (string file in Directory.EnumerateFiles(Path.Combine(Repository.Content, part), "*", SearchOption.AllDirectories))
            {
                string copy = Path.Combine(folder, Path.GetRelativePath(Repository.Content, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        }
    }

    [OneTimeTearDown]
    public void DeleteCopy() => Directory.Delete(folder, true);

    /// <summary>Replaces a string in a content file, runs a check and restores the file. Returns the problems found by the check.</summary>
    private string[] FindProblemsAfterChange(string file, string old, string changed, Func<string, ICheck> check)
    {
        string path = Path.Combine(folder, file), text = File.ReadAllText(path);
        Assert.That(text, Does.Contain(old), "The content has changed. Choose another text to replace.");
        File.WriteAllText(path, text.Replace(old, changed));
        try
        {
            return [.. check(folder).Problems().Select(p => $"{p.Location}: {p.Text}")];
        }
        finally
        {
            File.WriteAllText(path, text);
        }
    }

    [Test]
    public void MistakesInTextsAreFound()
    {
        (string Key, string Line, string Problem)[] mistakes =
        [
            ("lbl_ok", "# Gut", "lbl_ok is missing"),
            ("lbl_next", "lbl_next,Weiter\nlbl_next,Fort", "lbl_next appears twice"),
            ("lbl_again", "lbl_again,", "lbl_again is empty"),
            ("lbl_cancel", "lbl_cancel,Donaudampfschifffahrtsgesellschaft", "lbl_cancel is too long for the room \"btn\""),
            ("lbl_skip", "lbl_skip,Ω", "lbl_skip needs Ω"),
            ("lbl_take", "lbl_take,Nimm {0}", "lbl_take has the placeholders \"{0}\", but English has \"\""),
            ("lbl_buy", "lbl_buy,Kauf {", "lbl_buy has braces"),
            ("lbl_watch", "lbl_watch,Sieh, da", "lbl_watch: put a text with commas"),
        ];
        string text = File.ReadAllText(Path.Combine(folder, German));
        string changed = mistakes.Aggregate(text, (all, mistake) => Regex.Replace(all, $"^{mistake.Key},.*$", mistake.Line, RegexOptions.Multiline));

        string[] found = FindProblemsAfterChange(German, text, changed, content => new TextCheck(content));

        Assert.That(found, Has.Length.EqualTo(mistakes.Length).And.All.StartsWith($"content/{German}"));
        foreach (var mistake in mistakes) Assert.That(found, Has.Some.Contains($" {mistake.Problem}"));
    }

    /// <summary>A newly added arrow type may not have a display name yet.</summary>
    [Test]
    public void AMissingArrowNameIsFound()
    {
        string[] found = FindProblemsAfterChange(
            "Localization/Localization_table - En.csv", "\narrow_Ghost,", "\narrow_Spook,", content => new TextCheck(content));

        Assert.That(found, Has.Some.EndsWith("En.csv: arrow_Ghost is missing"));
    }

    [Test]
    public void UnusedAndMissingTextsAreFound()
    {
        string[] found = FindProblemsAfterChange(
            "Localization/Localization_table - En.csv", "\nlbl_stay,", "\nlbl_remain,", content => new TextUseCheck(content));

        Assert.That(found, Has.Some.Contains("lbl_remain isn't used anywhere").And.Some.StartsWith("src/").And.Some.EndsWith("there is no text lbl_stay"));
    }

    [Test]
    public void ANewTextIsAddedAfterItsNeighbourInAllLanguages()
    {
        string german = Path.Combine(folder, German), before = File.ReadAllText(german), keys = Path.Combine(folder, "keys.csv");
        File.WriteAllText(keys, "key,room,where\nlbl_ok,btn,\"Buttons, everywhere\"\nlbl_next,btn,Buttons\n");
        string[] lines = [.. Enum.GetNames<LangType>().Except(["None"]).Select(static language => $"{language} {language}: \"ja\", gut")];
        var newText = new TextInserter(folder, keys);

        Assert.That(newText.Add("lbl_fine", "lbl_ok", lines[1..]), Is.EqualTo([$"{lines[0][..2]} is missing"]));
        Assert.That(File.ReadAllText(german), Is.EqualTo(before));
        Assert.That(newText.Add("lbl_fine", "lbl_ok", lines), Is.Empty);
        string after = File.ReadAllText(german);
        foreach (string file in Directory.GetFiles(Path.Combine(folder, "Localization")))
            File.WriteAllLines(file, File.ReadAllLines(file).Where(static line => !line.StartsWith("lbl_fine,")));

        Assert.That(after, Does.Match("\nlbl_ok,.*\nlbl_fine,\"De: \"\"ja\"\", gut\"\n"));
        Assert.That(File.ReadAllLines(keys)[2], Is.EqualTo("lbl_fine,btn,\"Buttons, everywhere\""));
    }

    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\": 5", "\"_Timer\": 500", "opens while one plays")]
    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\"", "\"_Time\"", "$ has no _Timer")]
    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\": 5", "\"_Timer\": \"5\"", "$._Timer has no Single")]
    [TestCase("Settings/Shop/ShopSettings.json", "Shop/Sections/Coins/Section", "Shop/Sections/Coin/Section", "refers to Shop/Sections/Coin/Section")]
    [TestCase(
        "Config/CloudConfig/Imported/Arrowheads.json", "\"WindFactor\": 0.1,", "\"WindFactor\": 0.05,",
        "Cluster: on each level a number grows that the workshop shows; none does on 3")]
    public void ViolatedRulesAreFound(string file, string old, string changed, string problem)
    {
        string[] found = FindProblemsAfterChange(file, old, changed, content => new EconomyCheck(content));

        Assert.That(found, Has.Some.Contains($"content/{file}").And.Contains(problem));
    }

    [Test]
    public void UnusedSoundsAreFound()
    {
        string[] found = FindProblemsAfterChange("Sounds/4-menu.sounds", "\nLevelDing ", "\nLevelDong ", content => new SoundCheck(content));

        Assert.That(found, Is.EqualTo(["content/Sounds: nothing plays LevelDong"]));
    }

    [Test]
    public void InvalidJsonIsReportedWithItsFile()
    {
        string[] found = FindProblemsAfterChange("Config/Bow/3.json", "}", "", content => new EconomyCheck(content));

        Assert.That(found, Has.Some.StartsWith("content/Config/Bow/3.json:"));
    }

    [Test]
    public void ManualChangesToGeneratedFilesAreFound()
    {
        string[] found = FindProblemsAfterChange("Config/Bow/3.json", "\"Damage\": 6", "\"Damage\": 7", content => new GeneratedFileCheck(content));

        Assert.That(found, Has.Exactly(1).StartsWith("content/Config/Bow/3.json: differs"));
    }

    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\"", "\"_Time\"", @":\d+: \$\._Time: .*could not be mapped")]
    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\": 5,", "", @":\d+: .*missing required properties.*'_Timer'")]
    [TestCase("Settings/Meta/Resources.json", "\"Resource\": \"Ember\"", "\"Resource\": \"Barb\"", @":\d+: \$\._Resources\[5\]\.Resource: can't be ""Barb""$")]
    [TestCase("Settings/AI/IgnoreWindChances/3.json", "0.2", "1.2", @":1: \$\.Chance .*between 0 and 1")]
    [TestCase("Settings/Meta/Upgrades/Bow.json", "Stats/Aim", "Stats/Aimm", @":5: \$\._Stats\[1\] refers to Meta/Upgrades/Stats/Aimm, which doesn't exist")]
    [TestCase(
        "Settings/Meta/Upgrades/Bow.json", "Meta/Upgrades/Stats/Aim", "Meta/Resources",
        @":5: \$\._Stats: Meta/Resources doesn't contain StatsUpgradeSettings")]
    [TestCase("Settings/Meta/ArenaRewards/2.json", "\"arenaName_2\"", "\"arenaName_two\"", @":13: \$\._ArenaName there is no text arenaName_two")]
    [TestCase("Settings/Meta/ArenaRewards/2.json", "Arenas/2", "Arenas/Two", @":\d+: \$\._IconSprite there is no sprite Arenas/Two")]
    [TestCase(
        "Config/CloudConfig/Imported/Arrowheads.json", "\"Spreads\": 8, \"PostDur\": 3", "\"Spread\": 8, \"PostDur\": 3",
        @":\d+: .*Spread\b.*could not be mapped")]
    [TestCase(
        "Config/CloudConfig/Imported/Arrowheads.json", "\"ArrowType\": \"Ghost\"", "\"ArrowType\": \"None\"",
        @":\d+: \$\.ArrowTypes\[\d+\]\.ArrowType isn't drawn")]
    [TestCase(
        "Settings/Meta/Events/NewbieScheduleEventResourceSettings.json", "\"itemType\": \"Resource\"", "\"itemType\": \"Hat\"",
        ".*a day that gives a Hat needs its HatType")]
    public void MistakesAreReportedWithFileLineAndKey(string file, string old, string changed, string problem)
    {
        string[] found = FindProblemsAfterChange(file, old, changed, content => new RecordCheck(content));

        Assert.That(found, Has.Some.Match($"^content/{Regex.Escape(file)}{problem}"));
    }

    [Test]
    public void UnusedSettingsAreFound() =>
        Assert.That(
            UnreadCheck.FindUnread([typeof(SettingsWithUnusedValue)], [typeof(SettingsWithUnusedValue).Assembly]).Select(static setting => setting.Name),
            Is.EqualTo(["Idle"]));

    [Test]
    public void TheGamesContentHasNoProblems()
    {
        ICheck[] checks =
        [
            new TextCheck(folder), new TextUseCheck(folder), new RecordCheck(folder), new SoundCheck(folder),
            new EconomyCheck(folder), new GeneratedFileCheck(folder), new UnreadCheck(folder),
        ];

        Assert.That(checks.SelectMany(check => check.Problems()), Is.Empty);
    }

    private sealed record SettingsWithUnusedValue(int Turned, int Idle)
    {
        public int Double => 2 * Turned;
    }
}
