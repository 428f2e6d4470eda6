namespace Kelthorn.Engine.Tests;

public sealed class MarkupTests
{
    private static readonly TextStyle style = new() { Size = 20 };

    /// <summary>
    /// Parses markup and returns its text with each formatted run in brackets, such as "[ff0000x2b:text]" for bold red text at double size.
    /// </summary>
    private static string Describe(string source)
    {
        var (text, runs) = Markup.Read(source, style);
        var heavy = Typefaces.GetChain(Typefaces.Heavy, null);
        return string.Concat(runs.Select((run, i) =>
        {
            string runText = text[run.Start..(i + 1 < runs.Count ? runs[i + 1].Start : text.Length)];
            string color = run.Color is { } runColor ? runColor.ToString()[3..] : "";
            string scale = run.Scale != 1 ? $"x{run.Scale}" : "";
            string weight = run.Fonts == heavy ? "b" : "";
            string format = color + scale + weight;
            return format == "" ? runText : $"[{format}:{runText}]";
        }));
    }

    [OneTimeSetUp]
    public void DefineStyles()
    {
        Markup.DefineStyle("Epic", "<color=#A040FF>");
        Markup.DefineStyle("Loud", "<b><size=200%>");
        Markup.DefineStyle("Endless", "<style=Endless>");
    }

    [TestCase("Level <color=#FFA800>7</color>!", "Level [ffa800:7]!")]
    [TestCase("<color=#FF0000>a<color=#00FF00>b</color>c</color>d", "[ff0000:a][00ff00:b][ff0000:c]d")]
    [TestCase("<b>a<COLOR=#ff0000>b</b>c</color>d", "[b:a][ff0000b:b][ff0000:c]d")]
    [TestCase("<size=30>a</size><size=50%>b</size>", "[x1.5:a][x0.5:b]")]
    [TestCase("<style=Epic>chest</color> x", "[a040ff:chest] x")]
    [TestCase("<style=Loud>a</style>b", "[x2b:a]b")]
    [TestCase("<style=Unknown>a</color>b", "ab")]
    [TestCase("<style=Endless>a", "<style=Endless>a")]
    [TestCase("a<br>b", "a\nb")]
    [TestCase("1 < 2 > 0 <3 <i> <color=red> <size=-1> <", "1 < 2 > 0 <3 <i> <color=red> <size=-1> <")]
    public void TagsFormatTheTextThatFollows(string source, string expected) => Assert.That(Describe(source), Is.EqualTo(expected));

    [Test]
    public void TagsInPlayerNamesAreShownAsText()
    {
        const string name = "<size=900>Eve</size>";
        using var nameLayout = new TextLayout(name, style);

        Assert.That(nameLayout.Text, Is.EqualTo(name));
        Assert.That(Describe($"<color=#FF0000>{Markup.Escape(name)}</color> wins").Replace("\u2060", ""), Is.EqualTo($"[ff0000:{name}] wins"));
    }
}
