namespace Kelthorn.Engine.Tests;

public sealed class MarkupTests
{
    private static readonly TextStyle style = new() { Size = 20 };

    /// <summary>Parses markup and returns the text with its formatting in brackets: colour, relative size, and "b" for bold.</summary>
    private static string Read(string source)
    {
        var (text, runs) = Markup.Read(source, style);
        var heavy = Typefaces.Chain(Typefaces.Heavy, null);
        return string.Concat(runs.Select((run, i) =>
        {
            string part = text[run.Start..(i + 1 < runs.Count ? runs[i + 1].Start : text.Length)];
            string look = (run.Color is { } color ? color.ToString()[3..] : "") + (run.Scale != 1 ? $"x{run.Scale}" : "") + (run.Fonts == heavy ? "b" : "");
            return look == "" ? part : $"[{look}:{part}]";
        }));
    }

    [OneTimeSetUp]
    public void DefineStyles()
    {
        Markup.Define("Epic", "<color=#A040FF>");
        Markup.Define("Loud", "<b><size=200%>");
        Markup.Define("Endless", "<style=Endless>");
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
    public void TagsChangeTheTextBehindThem(string source, string expected) => Assert.That(Read(source), Is.EqualTo(expected));

    [Test]
    public void TagsInNamesAreText()
    {
        const string name = "<size=900>Eve</size>";
        using var alone = new TextLayout(name, style);

        Assert.That(alone.Text, Is.EqualTo(name));
        Assert.That(Read($"<color=#FF0000>{Markup.Escape(name)}</color> wins").Replace("\u2060", ""), Is.EqualTo($"[ff0000:{name}] wins"));
    }
}
