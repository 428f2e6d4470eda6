using Kelthorn.Tools.Font;

namespace Kelthorn.Tools.Tests;

[Platform("Linux", Reason = "Elsewhere curves may be rounded to a neighbouring unit.")]
public class FontTests
{
    [TestCase("Regular")]
    [TestCase("Black")]
    public void TheLettersStillGiveTheFontsOfTheGame(string name)
    {
        byte[] kept = File.ReadAllBytes(Path.Combine(Repository.Content, "Fonts", $"Wispling-{name}.ttf"));

        byte[] drawn = Typeface.Build(Weight.All.Single(w => w.Name == name));

        Assert.That(drawn.AsSpan().SequenceEqual(kept), "Run tools/Font and look at the letters.");
    }
}
