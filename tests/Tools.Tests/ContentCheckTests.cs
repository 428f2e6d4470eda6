using System.Text.RegularExpressions;
using Kelthorn.Tools.Content;
using Kelthorn.Tools.Content.Texts;

namespace Kelthorn.Tools.Tests;

/// <summary>Plants one fault at a time in a copy of the content.</summary>
public class ContentCheckTests
{
    private const string German = "Localization/Localization_table - De.csv";

    private string folder = "";

    [OneTimeSetUp]
    public void CopyContent()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-content-").FullName;
        foreach (string part in new[] { "Config", "Fonts", "Localization", "Settings" })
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

    private string[] ProblemsAfter(string file, string old, string changed, Func<string, ICheck> check)
    {
        string path = Path.Combine(folder, file), text = File.ReadAllText(path);
        Assert.That(text, Does.Contain(old), "The content has changed: choose another place for the fault.");
        File.WriteAllText(path, text.Replace(old, changed));
        try
        {
            return [.. check(folder).Problems().Select(p => $"{p.Place}: {p.Text}")];
        }
        finally
        {
            File.WriteAllText(path, text);
        }
    }

    [Test]
    public void FaultyTextsAreFound()
    {
        (string Key, string Line, string Problem)[] faults =
        [
            ("lbl_ok", "# Gut", "lbl_ok is missing"),
            ("lbl_next", "lbl_next,Weiter\nlbl_next,Fort", "lbl_next is there twice"),
            ("lbl_again", "lbl_again,", "lbl_again is empty"),
            ("lbl_cancel", "lbl_cancel,Donaudampfschifffahrtsgesellschaft", "lbl_cancel is too long for the room \"btn\""),
            ("lbl_skip", "lbl_skip,Ω", "lbl_skip needs Ω"),
            ("lbl_take", "lbl_take,Nimm {0}", "lbl_take has places for \"{0}\", English for \"\""),
            ("lbl_buy", "lbl_buy,Kauf {", "lbl_buy has braces"),
            ("lbl_watch", "lbl_watch,Sieh, da", "lbl_watch: put a text with commas"),
        ];
        string text = File.ReadAllText(Path.Combine(folder, German));
        string changed = faults.Aggregate(text, (all, fault) => Regex.Replace(all, $"^{fault.Key},.*$", fault.Line, RegexOptions.Multiline));

        string[] found = ProblemsAfter(German, text, changed, content => new TextCheck(content));

        Assert.That(found, Has.Length.EqualTo(faults.Length).And.All.StartsWith($"content/{German}"));
        foreach (var fault in faults) Assert.That(found, Has.Some.Contains($" {fault.Problem}"));
    }

    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\": 5", "\"_Timer\": 500", "opens while one plays")]
    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\"", "\"_Time\"", "$ has no _Timer")]
    [TestCase("Settings/Meta/Gifts/Gift3.json", "\"_Timer\": 5", "\"_Timer\": \"5\"", "$._Timer has no Single")]
    [TestCase("Settings/Shop/ShopSettings.json", "Shop/Sections/Coins/Section", "Shop/Sections/Coin/Section", "refers to Shop/Sections/Coin/Section")]
    public void BrokenRuleIsFound(string file, string old, string changed, string problem)
    {
        string[] found = ProblemsAfter(file, old, changed, content => new EconomyCheck(content));

        Assert.That(found, Has.Some.Contains($"content/{file}").And.Contains(problem));
    }

    [Test]
    public void FileThatIsNoJsonIsFoundWithItsLine()
    {
        string[] found = ProblemsAfter("Config/Bow/3.json", "}", "", content => new EconomyCheck(content));

        Assert.That(found, Has.Some.StartsWith("content/Config/Bow/3.json:"));
    }

    [Test]
    public void ChangeByHandIsFound()
    {
        string[] found = ProblemsAfter("Config/Bow/3.json", "\"Damage\": 6", "\"Damage\": 7", content => new GeneratedFileCheck(content));

        Assert.That(found, Has.Exactly(1).StartsWith("content/Config/Bow/3.json: differs"));
    }

    [Test]
    public void UnknownTextOfASettingIsFoundWithItsLine()
    {
        string[] found = ProblemsAfter(
            "Settings/Meta/ArenaRewards/2.json", "\"arenaName_2\"", "\"arenaName_two\"", content => new SettingsTextCheck(content));

        Assert.That(found, Has.Exactly(1).Match(@"^content/Settings/Meta/ArenaRewards/2\.json:\d+: there is no text arenaName_two$"));
    }

    [Test]
    public void ContentOfTheGameIsWell()
    {
        ICheck[] checks = [new TextCheck(folder), new SettingsTextCheck(folder), new EconomyCheck(folder), new GeneratedFileCheck(folder)];

        Assert.That(checks.SelectMany(check => check.Problems()), Is.Empty);
    }
}
